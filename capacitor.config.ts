import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import { dependencies } from './package.json'

// Without the keys of its service the plugin for notifications ends the app as soon as it is asked.
const hasPush = existsSync('android/app/google-services.json')

export default {
  appId: 'com.brelvo.works',
  appName: 'Brelvo工程',
  webDir: 'dist',
  android: {
    includePlugins: Object.keys(dependencies).filter(
      name => hasPush || name !== '@capacitor/push-notifications',
    ),
  },
  plugins: {
    // The app closes it, when its first page shows.
    SplashScreen: { launchAutoHide: false },
    // Pages reach under the phone's bars, which are white there, also on phones that are set to be dark.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
} satisfies CapacitorConfig
