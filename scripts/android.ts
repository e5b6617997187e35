import { existsSync } from 'node:fs';
import { runBesideService } from './besideService';

/** The app on a connected phone or emulator, against the local service of this machine. */
const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
if (!sdk || !existsSync(sdk)) {
  console.error(
    'The Android SDK was not found. Install Android Studio and set ANDROID_HOME to its SDK folder.',
  );
  process.exit(1);
}

// An emulator reaches this machine under this address.
runBesideService('run:android', process.env.DURIV_HOST ?? '10.0.2.2');
