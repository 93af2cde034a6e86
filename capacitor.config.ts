import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import project from './package.json' with { type: 'json' }

// Without the keys of its service the plugin for notifications ends the app as soon as it is asked.
const hasPush = existsSync('android/app/google-services.json')

export default {
  appId: 'com.brelvo.works',
  appName: 'Brelvo工程',
  webDir: 'dist',
  // Shown when the app can't be loaded, or on Android when the web view is older than the README asks for.
  server: { errorPath: 'error.html' },
  android: {
    minWebViewVersion: 92,
    includePlugins: Object.keys(project.dependencies).filter(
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
