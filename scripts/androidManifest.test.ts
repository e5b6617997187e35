import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { androidManifest } from './androidManifest';

test('nothing asks for new scripts before the app does, which wants its user’s consent first', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-certificate-'));
  const certificate = join(folder, 'updates.pem');
  writeFileSync(certificate, '-----BEGIN CERTIFICATE-----\n');
  const manifest = await androidManifest({
    DURIV_UPDATE_ADDRESS: 'https://updates.example',
    DURIV_UPDATE_CERTIFICATE: certificate,
  });
  rmSync(folder, { recursive: true });
  expect(manifest).toContain('EXPO_UPDATES_CHECK_ON_LAUNCH","android:value":"NEVER"');
});
