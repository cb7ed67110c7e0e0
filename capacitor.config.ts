import type { CapacitorConfig } from '@capacitor/cli';

/** The phone's shell around the app: `npm run build:device`, then `npx cap add android` or `ios`. */
const config: CapacitorConfig = {
  appId: 'nz.co.quenlow.vantelle',
  appName: 'Vantelle',
  webDir: 'dist/device',
  // The bridge would write what passes over it, and with it the session's token.
  loggingBehavior: 'none',
  // Another scheme or host name would be another origin: the records that wait on people's phones would be gone.
  server: { androidScheme: 'https', iosScheme: 'capacitor', hostname: 'localhost' },
  ios: { preferredContentMode: 'mobile' },
  plugins: {
    SplashScreen: { launchAutoHide: false },
    SystemBars: { initialViewportFitValueHint: 'cover' },
  },
};

export default config;
