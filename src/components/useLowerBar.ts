import { onMounted, onUnmounted } from 'vue'
import { usePage } from '@/platform/pages'

/** For components that show a bar at the bottom of the page: floating buttons move above it. */
export function useLowerBar() {
  const { lowerBars } = usePage()
  onMounted(() => lowerBars.value++)
  onUnmounted(() => lowerBars.value--)
}
