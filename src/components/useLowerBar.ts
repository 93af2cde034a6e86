import { onMounted, onUnmounted } from 'vue'
import { usePage } from '@/platform/pages'

/** For a component that shows a bar at the lower edge of its page. */
export function useLowerBar() {
  const { lowerBars } = usePage()
  onMounted(() => lowerBars.value++)
  onUnmounted(() => lowerBars.value--)
}
