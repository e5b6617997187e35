import fs, { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { videoFacts } from './videoFacts';

test('a file of endless empty parts is soon given up', () => {
  const folder = mkdtempSync(join(tmpdir(), 'video-'));
  const film = join(folder, 'film.mp4');
  writeFileSync(film, Buffer.from('\0\0\0\x08free'.repeat(50_000), 'latin1'));
  const reads = jest.spyOn(fs, 'readSync');
  expect(videoFacts(film)).toBeNull();
  expect(reads.mock.calls.length).toBeLessThan(20_000);
  expect(reads).toHaveBeenCalled();
  rmSync(folder, { recursive: true });
});
