import type { CapacitorConfig } from '@capacitor/cli'

export default {
  appId: 'com.brelvo.works',
  appName: 'Brelvo工程',
  webDir: 'dist',
  plugins: {
    // The app closes it, when its first page shows.
    SplashScreen: { launchAutoHide: false },
  },
} satisfies CapacitorConfig
