import { createContext, runInContext } from 'node:vm';
import { PASSING_STORAGE } from './passingStorage';

const ALBUM = `
localStorage.setItem('photo', 'x'.repeat(600_000));
let refused = '';
try { localStorage.another = 'x'.repeat(600_000); } catch (error) { refused = error.name; }
localStorage.setItem('photo', 'y'.repeat(600_000));
localStorage.isDark = false;
({ refused, kept: Object.keys(localStorage), photo: localStorage.getItem('photo')[0], isDark: localStorage.isDark });
`;

test('a page that stores too much is told so, what it had stays, and all of it is text', () => {
  const page = createContext({ DOMException });
  runInContext(`const window = globalThis; ${PASSING_STORAGE.replace(/<\/?script>/g, '')}`, page);
  expect(runInContext(ALBUM, page)).toEqual({
    refused: 'QuotaExceededError',
    kept: ['photo', 'isDark'],
    photo: 'y',
    isDark: 'false',
  });
});
