import { mkdirSync, mkdtempSync, realpathSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { run } from './processes';

test('a spread is reported if the component knows none of its props', async () => {
  const folder = realpathSync(mkdtempSync(join(tmpdir(), 'duriv-props-')));
  mkdirSync(join(folder, 'src'));
  writeFileSync(
    join(folder, 'tsconfig.json'),
    '{ "compilerOptions": { "strict": true, "jsx": "preserve" } }',
  );
  writeFileSync(
    join(folder, 'src/Call.tsx'),
    `
      const Camera = (_: { fullScreen?: boolean; facing?: string }) => null;
      export const Renamed = (renamed: { fill?: boolean }) => <Camera {...renamed} facing="front" />;
      export const Whole = (whole: { fill?: boolean; fullScreen: boolean }) => <Camera {...whole} />;
      export const Either = (either: { fill: boolean } | { facing: string }) => <Camera {...either} />;
    `,
  );
  const { ok, output } = await run({
    name: 'props',
    command: `cd ${folder} && tsx ${resolve('scripts/lostProps.ts')}`,
  });
  rmSync(folder, { recursive: true });
  expect(ok).toBe(false);
  expect(output).toBe('src/Call.tsx: the component knows no prop of {...renamed}\n');
});
