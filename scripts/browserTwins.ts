import { mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const TWIN = /\.web(\.tsx?)$/;

/**
 * Writes a file that compiles only while each `.web.ts` file exports what its phone file does. The rest of
 * the code is checked against the phone files.
 */
export function writeTwinChecks(file = '.cache/browserTwins.ts') {
  const twins = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((path) => TWIN.test(path));
  const lines = twins.flatMap((path, number) => {
    const phone = `../src/${path.replace(TWIN, '')}`;
    return [
      `import type * as phone${number} from '${phone}';`,
      `import type * as browser${number} from '${phone}.web';`,
      `export type Twin${number} = Offers<typeof browser${number}, typeof phone${number}>;`,
    ];
  });
  mkdirSync(join(file, '..'), { recursive: true });
  writeFileSync(file, ['type Offers<Twin extends Phone, Phone> = Twin;', ...lines, ''].join('\n'));
}
