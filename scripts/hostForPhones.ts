import { spawnSync } from 'node:child_process';

/** Emulators have an address for the machine that they run on. */
const FROM_EMULATORS = '10.0.2.2';

/** Where the app finds this machine. A phone on a cable knows no way to it, and is lent our ports as its own. */
export function hostForPhones(adb: string, ports: readonly number[]): string {
  const { stdout } = spawnSync(adb, ['devices'], { encoding: 'utf8' });
  const devices = [...(stdout ?? '').matchAll(/^(\S+)\tdevice$/gm)].map(([, name = '']) => name);
  if (devices.every((name) => name.startsWith('emulator-'))) return FROM_EMULATORS;
  for (const name of devices)
    for (const port of ports) spawnSync(adb, ['-s', name, 'reverse', `tcp:${port}`, `tcp:${port}`]);
  return 'localhost';
}
