import { createContext, runInContext } from 'node:vm';
import { PASSING_STORAGE } from './passingStorage';

const ALBUM = `
localStorage.setItem('photo', 'x'.repeat(600_000));
let refused = '';
try { localStorage.setItem('another', 'x'.repeat(600_000)); } catch (error) { refused = error.name; }
localStorage.setItem('photo', 'y'.repeat(600_000));
({ refused, kept: Object.keys(localStorage), photo: localStorage.getItem('photo')[0] });
`;

test('a page that stores too much is told so, and what it had stays', () => {
  const page = createContext({ DOMException });
  runInContext(`const window = globalThis; ${PASSING_STORAGE.replace(/<\/?script>/g, '')}`, page);
  expect(runInContext(ALBUM, page)).toEqual({
    refused: 'QuotaExceededError',
    kept: ['photo'],
    photo: 'y',
  });
});
