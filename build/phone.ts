/*
 * Completes the phone projects that `npx cap add` creates. It runs on each `npx cap sync`, but changes a project only
 * once, so that it never overwrites later changes.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { Resvg } from '@resvg/resvg-js'
import { png } from './png'

const platform = process.env.CAPACITOR_PLATFORM_NAME ?? ''
const folder = join(process.env.CAPACITOR_ROOT_DIR ?? '.', platform)
const done = join(folder, 'completed.txt')

/** Replaces texts in a file that Capacitor has created. Warns if one is missing: a new version may differ. */
function edit(path: string, changes: Record<string, string>) {
  const file = join(folder, path)
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of Object.entries(changes)) {
    if (!text.includes(from)) console.warn(`${file} has no ${from}\nIt should become ${to}`)
    text = text.replaceAll(from, to)
  }
  writeFileSync(file, text)
}

const logo = readFileSync(new URL('drawings/brv2/home/1024_1.svg', import.meta.url), 'utf8').replace(
  /<.?svg.*?>/g,
  '',
)
const figure = /<g.*<\/g>/s.exec(logo)?.[0] ?? ''
const centred = (drawing: string, size: number) =>
  `<svg x="${50 - size / 2}" y="${50 - size / 2}" width="${size}" height="${size}" viewBox="0 0 64 64">
    ${drawing}</svg>`
const white = '<rect x="-100" y="-100" width="300" height="300" fill="#fff"/>'

/** SVG for a square of 100 × 100. Images that aren't square also show what is drawn outside it. */
const pictures = {
  // Without round corners: iOS rounds them itself.
  icon: centred(logo.replace('rx="14"', '').replace('a14 14 0 0 1-14 14', 'v14'), 100),
  launcher: centred(logo, 100),
  // Android crops it to the phone's icon shape, and shows it in a single colour next to notifications.
  foreground: centred(figure, 68),
  splash: white + centred(logo, 24),
  // Smaller, because iPhones fill the screen with the image and only show its middle.
  launch: white + centred(logo, 12),
}

/** Replaces all images whose path matches `name` with this picture, in the same sizes. */
function draw(picture: keyof typeof pictures, name: RegExp) {
  const drawn = new Map<string, Buffer>()
  for (const path of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (!name.test(path) || /public/.test(path)) continue
    const file = join(folder, path)
    const old = readFileSync(file)
    const [width, height] = [old.readUInt32BE(16), old.readUInt32BE(20)]
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 100 100">
      ${pictures[picture]}</svg>`
    if (!drawn.has(svg)) drawn.set(svg, png(new Resvg(svg).render().pixels, width, height))
    writeFileSync(file, drawn.get(svg) ?? '')
  }
}

function completeAndroid() {
  const permission = (name: string, more = '') =>
    `<uses-permission android:name="android.permission.${name}"${more} />`
  edit('app/src/main/AndroidManifest.xml', {
    [permission('INTERNET')]: `${permission('INTERNET')}
    <!-- Without it web views always think that they have a network. -->
    ${permission('ACCESS_NETWORK_STATE')}
    ${permission('CAMERA')}
    ${permission('READ_EXTERNAL_STORAGE', ' android:maxSdkVersion="32"')}
    ${permission('WRITE_EXTERNAL_STORAGE', ' android:maxSdkVersion="29"')}
    <uses-feature android:name="android.hardware.camera" android:required="false" />`,
    // Don't copy the app's data to other phones: the user signs in there.
    'android:allowBackup="true"': `android:allowBackup="false"
        android:dataExtractionRules="@xml/data_extraction_rules"`,
    // An upload of 30 MB is held in memory several times.
    '<application': `<application
        android:largeHeap="true"`,
    '</application>': `
        <!-- The app registers this phone once somebody has signed in, and thereby agreed to it. -->
        <meta-data
            android:name="firebase_messaging_auto_init_enabled"
            android:value="false" />
        <meta-data
            android:name="com.google.firebase.messaging.default_notification_icon"
            android:resource="@mipmap/ic_launcher_foreground" />
        <meta-data
            android:name="com.google.firebase.messaging.default_notification_color"
            android:resource="@color/ic_launcher_background" />
    </application>`,
  })
  const excluded = ['root', 'file', 'database', 'sharedpref', 'external'].map(
    domain => `        <exclude domain="${domain}" path="." />`,
  )
  writeFileSync(
    join(folder, 'app/src/main/res/xml/data_extraction_rules.xml'),
    `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <device-transfer>
${excluded.join('\n')}
    </device-transfer>
</data-extraction-rules>
`,
  )
  // Below API level 26, Capacitor uploads files without their content.
  edit('variables.gradle', { 'minSdkVersion = 24': 'minSdkVersion = 26' })
  edit('app/src/main/res/values/styles.xml', {
    'parent="Theme.AppCompat.DayNight.NoActionBar">': `parent="Theme.AppCompat.Light.NoActionBar">
        <!-- Shows behind the phone's bars, where the web view is too old to draw there. -->
        <item name="android:windowBackground">@android:color/white</item>`,
    'parent="Theme.SplashScreen">': `parent="Theme.SplashScreen">
        <item name="windowSplashScreenBackground">@android:color/white</item>`,
  })
  edit('app/src/main/res/values/ic_launcher_background.xml', { '#FFFFFF': '#2765D7' })
  draw('launcher', /ic_launcher(_round)?\.png$/)
  draw('foreground', /ic_launcher_foreground\.png$/)
  draw('splash', /splash\.png$/)
}

/** Entries for Info.plist: the texts of permission prompts, and the light appearance. */
const iosTexts = {
  NSCameraUsageDescription: '用于拍摄要上传的照片和视频',
  NSMicrophoneUsageDescription: '用于录制要上传的视频的声音',
  NSPhotoLibraryUsageDescription: '用于选择要上传的照片和视频',
  NSPhotoLibraryAddUsageDescription: '用于把下载的视频保存到相册',
  UIUserInterfaceStyle: 'Light',
}

/** The system APIs that plugins use, with Apple's codes for the reason. The App Store requires them. */
const iosReasons = { FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' }

function completeIos() {
  const entries = Object.entries(iosTexts).map(
    ([key, text]) => `\t<key>${key}</key>\n\t<string>${text}</string>\n`,
  )
  edit('App/App/Info.plist', {
    '</dict>\n</plist>': `${entries.join('')}</dict>\n</plist>`,
    // The language of the system's own texts inside the app.
    '<string>en</string>': '<string>zh_CN</string>',
  })
  const hand = (event: string, more: string) => `
    func application(_ application: UIApplication, ${more}) {
        NotificationCenter.default.post(name: .capacitor${event}, object: ${more.split(/[ :]/)[1]})
    }
`
  edit('App/App/AppDelegate.swift', {
    '    var window: UIWindow?\n': `    var window: UIWindow?
${hand('DidRegisterForRemoteNotifications', 'didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data')}${hand('DidFailToRegisterForRemoteNotifications', 'didFailToRegisterForRemoteNotificationsWithError error: Error')}`,
  })
  const plist = (name: string, entries: string) =>
    writeFileSync(
      join(folder, 'App/App', name),
      `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
${entries}
</dict>
</plist>
`,
    )
  plist('App.entitlements', '\t<key>aps-environment</key>\n\t<string>development</string>')
  const reasons = Object.entries(iosReasons).map(
    ([api, reason]) => `\t\t<dict>
\t\t\t<key>NSPrivacyAccessedAPIType</key>
\t\t\t<string>NSPrivacyAccessedAPICategory${api}</string>
\t\t\t<key>NSPrivacyAccessedAPITypeReasons</key>
\t\t\t<array>
\t\t\t\t<string>${reason}</string>
\t\t\t</array>
\t\t</dict>`,
  )
  plist(
    'PrivacyInfo.xcprivacy',
    `\t<key>NSPrivacyAccessedAPITypes</key>\n\t<array>\n${reasons.join('\n')}\n\t</array>`,
  )
  edit('App/App.xcodeproj/project.pbxproj', {
    // The oldest iOS whose web view can run the app.
    'IPHONEOS_DEPLOYMENT_TARGET = 15.0;': 'IPHONEOS_DEPLOYMENT_TARGET = 16.4;',
    'CODE_SIGN_STYLE = Automatic;': `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;
				CODE_SIGN_STYLE = Automatic;`,
    // Xcode only packages a file that has an entry in each of these four lists.
    '/* Begin PBXBuildFile section */': `/* Begin PBXBuildFile section */
		5A0000000000000000000002 /* PrivacyInfo.xcprivacy in Resources */ = {isa = PBXBuildFile; fileRef = 5A0000000000000000000001 /* PrivacyInfo.xcprivacy */; };`,
    '/* Begin PBXFileReference section */': `/* Begin PBXFileReference section */
		5A0000000000000000000001 /* PrivacyInfo.xcprivacy */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };`,
    '/* Info.plist */,': `/* Info.plist */,
				5A0000000000000000000001 /* PrivacyInfo.xcprivacy */,`,
    '/* Assets.xcassets in Resources */,': `/* Assets.xcassets in Resources */,
				5A0000000000000000000002 /* PrivacyInfo.xcprivacy in Resources */,`,
  })
  draw('icon', /AppIcon.*\.png$/)
  draw('launch', /splash.*\.png$/)
}

const complete = { android: completeAndroid, ios: completeIos }[platform]
if (complete && !existsSync(done)) {
  complete()
  writeFileSync(done, 'build/phone.ts has completed this project and will not touch it again.\n')
}
