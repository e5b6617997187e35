import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';

/** The app on a connected phone or emulator, against the local service of this machine. */
const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
if (!sdk || !existsSync(sdk)) {
  console.error(
    'The Android SDK was not found. Install Android Studio and set ANDROID_HOME to its SDK folder.',
  );
  process.exit(1);
}

// An emulator reaches this machine under this address; a phone needs DURIV_HOST set to the machine's own.
const host = process.env.DURIV_HOST ?? '10.0.2.2';
const env = {
  ...process.env,
  DURIV_INTERNATIONAL_ORIGIN: `http://${host}:4810`,
  DURIV_MAINLAND_ORIGIN: `http://${host}:4811`,
};
const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], { stdio: 'inherit', env });
const app = spawn('npx', ['expo', 'run:android', ...process.argv.slice(2)], { stdio: 'inherit', env });
process.on('SIGINT', () => {});
app.on('exit', (code) => {
  service.kill('SIGTERM');
  process.exit(code ?? 0);
});
