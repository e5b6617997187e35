import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { servicePorts } from '../service/ports';
import { hostForPhones } from './hostForPhones';
import { runWithService } from './runWithService';

/** Runs the app on a connected phone or emulator against the local service. */
const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
if (!sdk || !existsSync(sdk)) {
  console.error(
    'The Android SDK was not found. Install Android Studio and set ANDROID_HOME to its SDK folder.',
  );
  process.exit(1);
}

const adb = join(sdk, 'platform-tools/adb');
runWithService('run:android', process.env.DURIV_HOST ?? hostForPhones(adb, servicePorts()));
