import { spawn } from 'node:child_process';
import { servicePorts } from '../service/ports';

/** Runs Expo and the local service until either ends. `host`: the address at which the app finds the service. */
export function runWithService(command: string, host: string) {
  const [international, mainland] = servicePorts();
  const options = {
    stdio: 'inherit',
    env: {
      ...process.env,
      DURIV_DEV: '1',
      DURIV_INTERNATIONAL_ORIGIN: `http://${host}:${international}`,
      DURIV_MAINLAND_ORIGIN: `http://${host}:${mainland}`,
    },
  } as const;
  const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], options);
  const expo = spawn(
    process.execPath,
    ['node_modules/expo/bin/cli', command, ...process.argv.slice(2)],
    options,
  );

  // Ctrl-C reaches both processes by itself.
  process.on('SIGINT', () => {});
  process.on('SIGTERM', () => service.kill('SIGTERM'));
  service.on('exit', (code) => {
    process.exitCode ||= code ?? 0;
    expo.kill('SIGTERM');
  });
  expo.on('exit', (code) => {
    process.exitCode ||= code ?? 0;
    service.kill('SIGTERM');
  });
}
