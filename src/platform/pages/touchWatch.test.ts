import { createContext, runInContext } from 'node:vm';
import { PASSING_STORAGE } from './passingStorage';
import { touchWatch } from './touchWatch';

/**
 * The callback of setInterval is handed out as `look`; `pass` moves time on by whole intervals and
 * looks after each. Listeners and setTimeout do nothing, so no touch ever arrives here.
 */
const PAGE = `
const said = [];
const window = globalThis;
window.Storage = class {};
const history = { go() {} };
const parent = { postMessage: (message) => said.push(message) };
const document = { currentScript: { remove() {} } };
class HTMLFormElement {}
const addEventListener = () => {};
let time = 0;
Date.now = () => time;
let look;
let pass;
const setInterval = (tell, every) => {
  look = tell;
  pass = (wait) => { for (const end = time + wait; time + every <= end; look()) time += every; };
};
const setTimeout = () => {};
`;

/** Fills the stack, so that functions of ours end in errors, which show what was running. */
const FORGERY = `
const errors = [];
const found = new Set();
const { postMessage } = window.ReactNativeWebView;
const fill = () => {
  try { fill(); } catch (error) { errors.push(error); }
  if (said.length < 9) try { postMessage('x'); } catch (error) { errors.push(error); }
};
Error.stackTraceLimit = 20;
Error.prepareStackTrace = (_, places) => places.forEach((place) => found.add(place.getFunction()));
// Where the stack ends, something else of ours is running each time.
const from = (...room) => { said.length = 0; try { fill(); } catch {} };
for (let size = 0; size < 16; size += 1) from(...Array(size));
for (const { stack } of errors);
for (const one of found) if (/isTouched/.test(one) && one !== fill) one({ posted: 'forged', isTouched: true });
said;
`;

/** Forty letters in four seconds, beside a picture that stays as it is. */
const DIARY = `
localStorage.photo = 'x'.repeat(400_000);
for (let letter = 0; letter < 40; letter += 1) {
  localStorage.diary = 'x'.repeat(400_000) + letter;
  look();
  time += 100;
}
time += 1000;
look();
said;
`;

/** What a page has said once its own script has run. */
function saidBy(script: string, stored = {}) {
  const page = createContext();
  const parts = [PAGE, PASSING_STORAGE, touchWatch('key', JSON.stringify([stored, {}]))];
  // The context takes plain script, so the tags go. Later parts see what earlier ones declared:
  // the order counts.
  for (const part of parts) runInContext(part.replace(/<\/?script>/g, ''), page);
  const said: { isTouched: boolean; changed?: string }[] = runInContext(script, page);
  return said;
}

test('a page can’t say that it was touched', () => {
  // `tell` spreads its argument over its own isTouched, so one forged call that reached it would
  // show up here.
  expect(saidBy(FORGERY).filter(({ isTouched }) => isTouched)).toEqual([]);
});

test('the last words in a long diary are told, and not too much before them', () => {
  const said = saidBy(DIARY);
  // Forty looks at a changed diary, each with over 400,000 letters to tell if nothing held them
  // back.
  expect(said.length).toBeLessThan(6);
  expect(said.at(-1)?.changed).toMatch(/^{"diary":"x+39"}$/);
});

test('what a page stores a moment after a touch is told before somebody can leave', () => {
  // No look comes unless a whole interval fits into these 200 ms.
  const said = saidBy(`localStorage.note = 'Bread'; localStorage.setItem('key', 'C'); pass(200); said;`);
  expect(said.map(({ changed }) => changed)).toEqual(['{"note":"Bread","key":"C"}']);
});

test('what two windows have stored together is all there, though it is too much for one', () => {
  const photos = { sea: 'x'.repeat(900_000), hills: 'y'.repeat(900_000) };
  // A deleted text is told as null, a changed one in full.
  const said = saidBy(`delete localStorage.sea; localStorage.hills = 'seen'; look(); said;`, photos);
  expect(said.map(({ changed }) => changed)).toEqual(['{"sea":null,"hills":"seen"}']);
});
