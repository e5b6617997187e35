import { createContext, runInContext } from 'node:vm';
import { touchWatch } from './touchWatch';

const PAGE = `
const said = [];
const window = globalThis;
const parent = { postMessage: (message) => said.push(message) };
const document = { currentScript: { remove() {} } };
const addEventListener = () => {};
const [setInterval, setTimeout] = [() => {}, () => {}];
const localStorage = {};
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
try { fill(); } catch {}
for (const { stack } of errors);
for (const one of found) if (/isTouched/.test(one) && one !== fill) one({ posted: 'forged', isTouched: true });
said;
`;

test('a page can’t say that it was touched', () => {
  const page = createContext();
  const script = touchWatch('key', '{}').replace(/<\/?script>/g, '');
  for (const part of [PAGE, script]) runInContext(part, page);
  const said: { isTouched: boolean }[] = runInContext(FORGERY, page);
  expect(said.filter(({ isTouched }) => isTouched)).toEqual([]);
});
