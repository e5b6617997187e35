import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { androidManifest } from './androidManifest';

test('Android fetches no new scripts and no push token before the user of a build for the mainland store has agreed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-certificate-'));
  const certificate = join(folder, 'updates.pem');
  writeFileSync(certificate, '-----BEGIN CERTIFICATE-----\n');
  const manifest = await androidManifest({
    DURIV_BUILD_CHANNEL: 'cnstore',
    DURIV_UPDATE_ADDRESS: 'https://updates.example',
    DURIV_UPDATE_CERTIFICATE: certificate,
  });
  rmSync(folder, { recursive: true });
  expect(manifest).toContain('EXPO_UPDATES_CHECK_ON_LAUNCH","android:value":"NEVER"');
  expect(manifest).toContain('firebase_messaging_auto_init_enabled","android:value":"false"');
});

test.each([
  ['play', 0],
  ['sideload', 1],
])('a build for %s asks to read all photos and to time alarms exactly: %i', async (channel, expected) => {
  const manifest = JSON.parse(await androidManifest({ DURIV_BUILD_CHANNEL: channel }));
  const asked = (name: string) =>
    manifest.manifest['uses-permission'].filter(
      ({ $ }: { $: Record<string, string> }) =>
        $['android:name'] === `android.permission.${name}` && $['tools:node'] !== 'remove',
    ).length;
  expect(['READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO', 'USE_EXACT_ALARM'].map(asked)).toEqual(
    Array(3).fill(expected),
  );
});

test('links to the web site open the app only for pages that it shows', async () => {
  const linksOf = async (settings: Record<string, string>) => {
    const { manifest } = JSON.parse(await androidManifest(settings));
    const filters: { $?: Record<string, string>; data: { $: Record<string, string> }[] }[] =
      manifest.application[0].activity[0]['intent-filter'];
    const verified = filters.filter(({ $ }) => $?.['android:autoVerify'] === 'true');
    return verified.flatMap(({ data }) =>
      data.map(({ $ }) => `${$['android:scheme']}://${$['android:host']}${$['android:pathPrefix']}`),
    );
  };
  const links = await linksOf({
    DURIV_WEB_ORIGIN: 'https://www.site.example',
    DURIV_WEB_ALIAS_HOST: 'short.example',
  });
  expect(links).toHaveLength(15);
  for (const host of ['site.example', 'www.site.example', 'short.example'])
    expect(links).toContain(`https://${host}/web/invite/`);
  expect(await linksOf({ DURIV_INTERNATIONAL_ORIGIN: 'https://site.example' })).toHaveLength(10);
  expect(await linksOf({ DURIV_WEB_ORIGIN: 'http://localhost:4810' })).toEqual([]);
});
