/*
 * Checks which address `requiredBuild` returns for each channel when build 100 is installed. Null
 * in the table means that nothing has to be installed.
 */
import { config } from '@/config';
import { requiredBuild } from './requiredBuild';

const url = `${config.internationalOrigin}/downloads/duriv-android.apk`;

// With a minimum of 105 but a newest build of 100, the smaller number decides, and 100 isn't above
// the installed 100. The `javascript:` address shows that a foreign address is replaced by the
// store page.
test.each([
  ['the oldest allowed build is newer', { android: { minVersionCode: 101, url } }, 'sideload', url],
  ['there is no address to download from', { android: { minVersionCode: 101 } }, 'sideload', null],
  ['no newer build exists', { android: { minVersionCode: 105, versionCode: 100, url } }, 'sideload', null],
  ['the store has no newer build', { play: { minVersionCode: 101 } }, 'play', null],
  [
    'the store has a newer build',
    { play: { minVersionCode: 101, versionCode: 101, url: 'javascript:alert(1)' } },
    'play',
    'https://play.google.com/store/apps/details?id=io.duriv.mobile',
  ],
  [
    'the mainland store has a newer build',
    { cnstore: { minVersionCode: 101, versionCode: 102 } },
    'cnstore',
    'market://details?id=io.duriv.mobile',
  ],
] as const)('address of the required build when %s', (_, release, channel, answer) => {
  expect(requiredBuild(release, 100, channel)?.url ?? null).toBe(answer);
});
