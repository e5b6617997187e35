/*
 * Runs the storage script in a fresh context for each test and checks what a page would see.
 * openPage prepares the context, a small script then uses the storage like a page, and the value
 * of its last expression comes back for comparison.
 */
import { createContext, runInContext } from 'node:vm';
import { PASSING_STORAGE } from './passingStorage';

/**
 * The second item would bring the sum to 6,000,012 letters with both names, over the 5,000,000
 * allowed. Writing photo again fits, because its old text isn't counted.
 */
const ALBUM = `
localStorage.setItem('photo', 'x'.repeat(3_000_000));
let refused = '';
try { localStorage.another = 'x'.repeat(3_000_000); } catch (error) { refused = error.name; }
localStorage.setItem('photo', 'y'.repeat(3_000_000));
localStorage.isDark = false;
({ refused, kept: Object.keys(localStorage), photo: localStorage.getItem('photo')[0], isDark: localStorage.isDark });
`;

const openPage = () => {
  // A new context has only what the language itself defines, so the error class must be handed in.
  const page = createContext({ DOMException });
  // The tags go because the context runs plain script, and the empty Storage class gives it a
  // prototype to fill.
  runInContext(
    `const window = globalThis; window.Storage = class {}; ${PASSING_STORAGE.replace(/<\/?script>/g, '')}`,
    page,
  );
  return page;
};

test('a page that stores too much is told so, what it had stays, and all of it is text', () => {
  expect(runInContext(ALBUM, openPage())).toEqual({
    refused: 'QuotaExceededError',
    kept: ['photo', 'isDark'],
    photo: 'y',
    isDark: 'false',
  });
});

test('an item may have the name of what a storage can do', () => {
  // Reading localStorage.length gives the count from the prototype, here 2, while
  // getItem('length') finds the item's own text.
  const script = `
localStorage.setItem('length', 12);
localStorage.setItem('key', 'C major');
const { length } = localStorage;
const kept = [localStorage.key(0), localStorage.getItem('length'), localStorage.getItem('key')];
localStorage.clear();
({ length, kept, left: localStorage.getItem('key') });`;
  expect(runInContext(script, openPage())).toEqual({
    length: 2,
    kept: ['length', '12', 'C major'],
    left: null,
  });
});

test('a page may add to what a storage can do', () => {
  const script = `
Storage.prototype.setObject = function (name, value) { this.setItem(name, JSON.stringify(value)); };
localStorage.setObject('guests', ['Ben']);
[localStorage.guests, localStorage.hasOwnProperty('guests'), localStorage instanceof Storage, Object.keys(localStorage)];`;
  expect(runInContext(script, openPage())).toEqual(['["Ben"]', true, true, ['guests']]);
});
