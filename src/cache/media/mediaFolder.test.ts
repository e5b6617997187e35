/*
 * Loads the folder module twice, as two tabs of one browser would, and checks which files the
 * first still counts as known after the second has removed some.
 */
import { enterWindow } from '@test/platform/storage/openWindows';

/**
 * Resetting the modules gives each tab its own set of known files.
 */
function openTab(name: string): typeof import('./mediaFolder') {
  jest.resetModules();
  enterWindow(name);
  return require('./mediaFolder');
}

test('what one tab of a browser has removed is fetched anew in the others', async () => {
  const [first, second] = [openTab('first'), openTab('second')];
  first.noteFile('a.pdf');
  first.noteFile('incognito/a.pdf');
  await second.clearIncognitoMedia();
  await new Promise(setImmediate);
  expect([first.isKnownFile('a.pdf'), first.isKnownFile('incognito/a.pdf')]).toEqual([true, false]);
  await second.clearFolder();
  await new Promise(setImmediate);
  expect(first.isKnownFile('a.pdf')).toBe(false);
});
