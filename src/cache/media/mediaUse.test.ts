/*
 * Fills the media folder beyond its file limit under a fake clock and checks which files one trim
 * leaves.
 */
import { filesOnDisk, writeText } from '@test/platform/files/fileSystem';
import { MEDIA_FOLDER } from './mediaFolder';
import { scheduleTrim, touch } from './mediaUse';

test("above the limit, the files that weren't used for longest and old unfinished ones are deleted", async () => {
  jest.useFakeTimers({ now: 1_700_000_000_000 });
  await writeText(`${MEDIA_FOLDER}old.tmp.download`, 'x');
  for (let file = 0; file < 901; file += 1) {
    jest.setSystemTime(Date.now() + 1000);
    await writeText(`${MEDIA_FOLDER}${file}.png`, 'x');
  }
  jest.setSystemTime(Date.now() + 4 * 86_400_000);
  await writeText(`${MEDIA_FOLDER}new.tmp`, 'x');
  // This makes the oldest picture the most recently used. Of 901 pictures, 201 must go, so 1 to
  // 201 are deleted, and 0 stays with 202 to 900.
  touch('0.png');

  scheduleTrim();
  await jest.advanceTimersByTimeAsync(10_000);
  const left = Object.keys(filesOnDisk()).map((path) => path.split('/').at(-1));
  expect(left.filter((name) => name?.endsWith('.png'))).toHaveLength(700);
  expect(left).toEqual(expect.arrayContaining(['0.png', '202.png', '900.png', 'new.tmp']));
  expect(left).not.toContain('old.tmp.download');
});
