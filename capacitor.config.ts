import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import project from './package.json' with { type: 'json' }

// Without this file, the push plugin crashes the app on its first call.
const hasPush = existsSync('android/app/google-services.json')

export default {
  appId: 'com.brelvo.works',
  appName: 'Brelvo工程',
  webDir: 'dist',
  // Shown when the app can't be loaded, or when Android's web view is older than minWebViewVersion.
  server: { errorPath: 'error.html' },
  android: {
    minWebViewVersion: 92,
    includePlugins: Object.keys(project.dependencies).filter(
      name => hasPush || name !== '@capacitor/push-notifications',
    ),
  },
  plugins: {
    // The app hides it when its first page shows.
    SplashScreen: { launchAutoHide: false },
    // Pages extend under the system bars and are white there, so the bars need dark icons even in dark mode.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
} satisfies CapacitorConfig
