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
    // Where Android draws pages under its bars, they keep their distance.
    adjustMarginsForEdgeToEdge: 'force',
  },
  plugins: {
    // The app closes it, when its first page shows.
    SplashScreen: { launchAutoHide: false },
  },
} satisfies CapacitorConfig
