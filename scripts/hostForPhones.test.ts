import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { hostForPhones } from './hostForPhones';

test.each([
  { devices: [], host: '10.0.2.2', lent: [] },
  { devices: ['emulator-5554\tdevice'], host: '10.0.2.2', lent: [] },
  { devices: ['R58M12\tunauthorized'], host: '10.0.2.2', lent: [] },
  {
    devices: ['emulator-5554\tdevice', 'R58M12\tdevice'],
    host: 'localhost',
    lent: ['-s emulator-5554 reverse tcp:4810 tcp:4810', '-s R58M12 reverse tcp:4810 tcp:4810'],
  },
])('the app finds this machine from $devices', ({ devices, host, lent }) => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-adb-'));
  const adb = join(folder, 'adb');
  const said = join(folder, 'said');
  writeFileSync(join(folder, 'devices'), ['List of devices attached', ...devices, '', ''].join('\n'));
  writeFileSync(adb, `#!/bin/sh\necho "$*" >> ${said}\n[ "$1" = devices ] && cat ${folder}/devices\n`, {
    mode: 0o755,
  });
  expect(hostForPhones(adb, [4810])).toBe(host);
  expect(readFileSync(said, 'utf8').trim().split('\n')).toEqual(['devices', ...lent]);
  rmSync(folder, { recursive: true });
});
