/*
 * Runs the same tests on the browser version and on the test double, first for texts by key and
 * then for files, so that a difference between the two shows up as a failure in one row. The file
 * tests share one home folder, which is removed before each of them.
 */
import '@test/browserPage';
import { appendToFile as deviceAppend } from '@test/platform/files/appendToFile';
import * as deviceFiles from '@test/platform/files/fileSystem';
import { keyValueStorage as deviceTexts } from '@test/platform/storage/keyValueStorage';
import { appendToFile as browserAppend } from '../files/appendToFile.web';
import * as browserFiles from '../files/fileSystem.web';
import { keyValueStorage as browserTexts } from './keyValueStorage.web';

// The browser version and the test double must behave like the phone version.

describe.each([
  ['browser', browserTexts],
  ['double', deviceTexts],
])('texts by key: %s', (_, storage) => {
  test('stores, replaces and removes', async () => {
    // The writes overlap on purpose. The empty text under 'b' must later be told apart from a
    // missing one.
    await Promise.all([storage.setItem('a', '1'), storage.setItem('b', ''), storage.setItem('c', '3')]);
    await storage.setItem('a', '一');
    await storage.removeItem('c');
    expect([await storage.getItem('a'), await storage.getItem('b'), await storage.getItem('c')]).toEqual([
      '一',
      '',
      null,
    ]);
    // Sorted, because the order of the keys isn't part of what is promised.
    expect([...(await storage.getAllKeys())].sort()).toEqual(['a', 'b']);
    // A key that was never stored must not make the removal of the others fail.
    await storage.removeMany(['a', 'b', 'never there']);
    expect(await storage.getAllKeys()).toEqual([]);
  });
});

describe.each([
  ['browser', browserFiles, browserAppend],
  ['double', deviceFiles, deviceAppend],
])('files: %s', (_, files, appendToFile) => {
  const home = `${files.documentFolder}home/`;
  // This also runs before the first test, so removing a folder that isn't there must succeed.
  beforeEach(() => files.removeFile(home));

  test('writes and reads files, and creates their folders', async () => {
    await files.writeText(`${home}notes/today.txt`, 'déjà 看');
    await files.writeBase64(`${home}notes/raw`, 'AP9/');

    expect(await files.readText(`${home}notes/today.txt`)).toBe('déjà 看');
    expect(await files.readBase64(`${home}notes/raw`)).toBe('AP9/');
    expect(await files.fileInfo(`${home}notes/raw`)).toMatchObject({
      exists: true,
      isFolder: false,
      size: 3,
    });
    // The size of a folder is the sum of its files in bytes, also from deeper folders: 10 for the
    // text, whose accented letters take 2 each and whose Chinese character takes 3, and 3 for the
    // raw file.
    expect(await files.fileInfo(home)).toMatchObject({ exists: true, isFolder: true, size: 13 });
    expect(await files.listFolder(home)).toEqual(['notes']);
    expect((await files.listFolder(`${home}notes/`)).sort()).toEqual(['raw', 'today.txt']);
  });

  test('a missing file has no list, no info and no text', async () => {
    // Even the folder itself is missing here: listing gives an empty list, while reading, copying
    // and moving fail.
    expect(await files.listFolder(home)).toEqual([]);
    expect(await files.fileInfo(`${home}a`)).toEqual({ exists: false });
    await expect(files.readText(`${home}a`)).rejects.toThrow();
    await expect(files.copyFile(`${home}a`, `${home}b`)).rejects.toThrow();
    await expect(files.moveFile(`${home}a`, `${home}b`)).rejects.toThrow();
  });

  test('a move replaces a file, or a folder with its content', async () => {
    await files.writeText(`${home}new/deep/a`, 'new');
    await files.writeText(`${home}old/b`, 'old');
    await files.writeText(`${home}older`, 'kept');
    // The target is replaced, not merged: 'b' disappears and only 'deep' is left.
    await files.moveFile(`${home}new/`, `${home}old/`);
    expect(await files.listFolder(`${home}old/`)).toEqual(['deep']);
    await files.moveFile(`${home}old/deep/a`, `${home}older`);
    expect(await files.readText(`${home}older`)).toBe('new');
    expect((await files.listFolder(home)).sort()).toEqual(['old', 'older']);
  });

  test('a file can be appended to, moved and replaced', async () => {
    await files.writeText(`${home}parts/a`, 'one ');
    await files.writeText(`${home}piece`, 'more ');
    // Twelve pieces of 5 characters after the first 4 make 64, which is also the size in bytes, as
    // all are ASCII.
    for (let times = 0; times < 12; times += 1) await appendToFile(`${home}piece`, `${home}parts/a`);
    const whole = `one ${'more '.repeat(12)}`;
    expect(await files.fileInfo(`${home}parts/a`)).toMatchObject({ isFolder: false, size: whole.length });
    // However the appended pieces are stored, the folder must show a single file.
    expect(await files.listFolder(`${home}parts`)).toEqual(['a']);

    // Folders are moved without a slash at the end here, and with one in the test above.
    await files.moveFile(`${home}parts`, `${home}moved`);
    await files.moveFile(`${home}moved/a`, `${home}b`);
    expect(await files.readText(`${home}b`)).toBe(whole);
    // The shorter text must replace everything that was appended, with no old pieces after it.
    await files.writeText(`${home}b`, 'new');
    expect(await files.readText(`${home}b`)).toBe('new');
    // 3 for 'b' and 5 for 'piece'; the emptied folder 'moved' adds nothing.
    expect(await files.fileInfo(home)).toMatchObject({ size: 'new'.length + 'more '.length });
    // Unlike writeText, appending doesn't create the file it writes to.
    await expect(appendToFile(`${home}piece`, `${home}gone`)).rejects.toThrow();
  });

  test('addresses are percent-encoded, names are not', async () => {
    // Decoded exactly once: %25 becomes "%", %20 a space, %23 "#", and the last three bytes
    // together one character.
    await files.writeText(`${home}100%25%20%23%E4%B8%80`, 'x');
    expect(await files.listFolder(home)).toEqual(['100% #一']);
    // A web address must be refused, not taken for a path.
    await expect(files.writeText('https://example.com/a', 'x')).rejects.toThrow();
  });
});
