import type { ExpoConfig } from 'expo/config';

// Without a web origin there are no web links that could open the app.
const webOrigin = process.env.EXPO_PUBLIC_WEB_ORIGIN;
const webHosts = webOrigin ? [new URL(webOrigin).host] : [];

// It uploads source maps, and fails a release build that has no token for that.
const crashReports: ExpoConfig['plugins'] = process.env.EXPO_PUBLIC_CRASH_REPORT_URL
  ? [
      [
        '@sentry/react-native',
        { organization: process.env.SENTRY_ORG, project: process.env.SENTRY_PROJECT },
      ],
    ]
  : [];

// Google's sign-in returns to iOS by a scheme that is the client id read backwards.
const googleScheme = process.env.EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID?.split('.').reverse().join('.');
const googleSignIn: ExpoConfig['plugins'] = googleScheme
  ? [['@react-native-google-signin/google-signin', { iosUrlScheme: googleScheme }]]
  : [];

const permissions = {
  camera:
    'Brivola usa la cámara para las fotos de tus anuncios, mensajes y perfil, y para buscar con una foto.',
  photos:
    'Brivola usa tus fotos para tus anuncios, mensajes, reseñas y perfil, y para buscar con una foto.',
  savePhotos: 'Brivola guarda en tu galería las imágenes que elijas.',
  location: 'Brivola usa tu ubicación para mostrarte lo que se vende cerca de ti.',
  // Never asked for, but expo-location could, and Apple refuses an app without a text for it.
  motion: 'Brivola no usa tus datos de movimiento.',
};

const serif = {
  bold: './assets/fonts/Fraunces_700Bold.ttf',
  semibold: './assets/fonts/Fraunces_600SemiBold.ttf',
};

const config: ExpoConfig = {
  name: 'Brivola',
  slug: 'brivola',
  version: '1.0.0',
  scheme: ['brivola', 'exp+brivola'],
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  icon: './assets/images/icon.png',
  locales: { es: './assets/locales/es.json', en: './assets/locales/en.json' },
  ios: {
    bundleIdentifier: 'mx.brivola.app',
    supportsTablet: true,
    // The sign-in runs in the browser, but Apple ties it to an app id that has this capability.
    entitlements: { 'com.apple.developer.applesignin': ['Default'] },
    // Saved passwords and the return from the sign-in with Apple need the second one.
    associatedDomains: webHosts.flatMap((host) => [`applinks:${host}`, `webcredentials:${host}`]),
    config: { usesNonExemptEncryption: false },
    infoPlist: { CFBundleAllowMixedLocalizations: true, CFBundleDevelopmentRegion: 'es' },
  },
  android: {
    package: 'mx.brivola.app',
    // Push needs it on Android.
    googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined,
    adaptiveIcon: {
      foregroundImage: './assets/images/adaptive-icon.png',
      monochromeImage: './assets/images/monochrome-icon.png',
      backgroundColor: '#FF3C14',
    },
    intentFilters: webHosts.map((host) => ({
      action: 'VIEW',
      autoVerify: true,
      data: [{ scheme: 'https', host }],
      category: ['BROWSABLE', 'DEFAULT'],
    })),
    // Photos come through the system's picker and are saved write-only.
    blockedPermissions: [
      'android.permission.READ_MEDIA_VISUAL_USER_SELECTED',
      'android.permission.RECORD_AUDIO',
      'android.permission.SYSTEM_ALERT_WINDOW',
    ],
  },
  web: { output: 'single', favicon: './assets/images/favicon.png', bundler: 'metro' },
  plugins: [
    ['expo-router', { root: 'src/screens', asyncRoutes: { web: true, default: 'development' } }],
    [
      'expo-splash-screen',
      {
        image: './assets/images/splash-icon.png',
        imageWidth: 200,
        backgroundColor: '#FFFFFF',
        dark: { backgroundColor: '#141010' },
      },
    ],
    [
      'expo-font',
      {
        ios: { fonts: [serif.bold, serif.semibold] },
        // Android draws a family without a stated weight in its own font as soon as a text is bold.
        android: {
          fonts: [
            {
              fontFamily: 'Fraunces_700Bold',
              fontDefinitions: [{ path: serif.bold, weight: 700 }],
            },
            {
              fontFamily: 'Fraunces_600SemiBold',
              fontDefinitions: [{ path: serif.semibold, weight: 600 }],
            },
          ],
        },
      },
    ],
    [
      'expo-notifications',
      {
        icon: './assets/images/notification-icon.png',
        color: '#E02F0B',
        defaultChannel: 'default',
      },
    ],
    [
      'expo-image-picker',
      {
        photosPermission: permissions.photos,
        cameraPermission: permissions.camera,
        microphonePermission: false,
      },
    ],
    [
      'expo-media-library',
      {
        photosPermission: permissions.photos,
        savePhotosPermission: permissions.savePhotos,
        granularPermissions: [],
      },
    ],
    [
      'expo-location',
      {
        locationWhenInUsePermission: permissions.location,
        locationAlwaysPermission: false,
        locationAlwaysAndWhenInUsePermission: false,
        motionUsagePermission: permissions.motion,
      },
    ],
    ['expo-secure-store', { configureAndroidBackup: true, faceIDPermission: false }],
    'expo-localization',
    'expo-web-browser',
    'expo-image',
    'expo-status-bar',
    'expo-system-ui',
    ...crashReports,
    ...googleSignIn,
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
  extra: { eas: { projectId: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID || undefined } },
};

export default config;
