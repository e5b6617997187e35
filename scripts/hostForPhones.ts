import { spawnSync } from 'node:child_process';

const FROM_EMULATORS = '10.0.2.2';

/**
 * The address at which the phone or emulator finds this machine. For a phone on a cable, adb forwards the
 * ports.
 */
export function hostForPhones(adb: string, ports: readonly number[]): string {
  const { stdout } = spawnSync(adb, ['devices'], { encoding: 'utf8' });
  const devices = [...(stdout ?? '').matchAll(/^(\S+)\tdevice$/gm)].map(([, name = '']) => name);
  if (devices.every((name) => name.startsWith('emulator-'))) return FROM_EMULATORS;
  for (const name of devices)
    for (const port of ports) spawnSync(adb, ['-s', name, 'reverse', `tcp:${port}`, `tcp:${port}`]);
  return 'localhost';
}
