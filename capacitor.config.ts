import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import project from './package.json' with { type: 'json' }

// Without this file, the push plugin crashes the app when it registers the phone for notifications.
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
    // `src/launch.ts` hides it after 1.5 s.
    SplashScreen: { launchAutoHide: false },
    // Pages extend under the system bars, and most are light there, so the bars need dark icons even in dark mode.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
} satisfies CapacitorConfig
