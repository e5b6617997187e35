import {
  chooseRoute,
  holdsBack,
  homeAnswered,
  mediaBroken,
  median,
  movesAtOnce,
  readMediaAnswer,
  reprobeDelay,
} from './originRules';

const noAnswer = Infinity;

test.each([
  ['anywhere, both silent', noAnswer, noAnswer, 'current', 'current'],
  ['primary silent', noAnswer, 900, 'EDGE', 'EDGE'],
  ['edge silent', 900, noAnswer, 'PRIMARY', 'PRIMARY'],
  ['both answer', 3000, 100, 'PRIMARY', 'EDGE'],
  ['edge slow, primary twice as fast', 2500, 5000, 'PRIMARY', 'PRIMARY'],
  ['edge slow, primary not much faster', 2600, 5000, 'PRIMARY', 'EDGE'],
  ['edge just not slow', 100, 4000, 'PRIMARY', 'EDGE'],
])('choice: %s', (_, primary, edge, abroad, onMainland) => {
  const facts = { current: 'current', primary, edge, PRIMARY: 'PRIMARY', EDGE: 'EDGE' };
  expect(chooseRoute({ ...facts, mainland: false })).toBe(abroad);
  expect(chooseRoute({ ...facts, mainland: true })).toBe(onMainland);
});

test.each([
  [[120, noAnswer, 300], 300],
  [[noAnswer, 80, noAnswer], noAnswer],
  [[30, 10, 20], 20],
  [[], noAnswer],
])('median of %p', (latencies, expected) => {
  expect(median(latencies)).toBe(expected);
});

test.each([
  ['no samples', [], false, false],
  ['two of three', [10, 20, noAnswer], false, true],
  ['one of three', [10, noAnswer, noAnswer], false, false],
  ['all', [10, 20, 30], true, true],
])('home has answered: %s', (_, latencies, abroad, onMainland) => {
  expect([homeAnswered(latencies, false), homeAnswered(latencies, true)]).toEqual([abroad, onMainland]);
});

test('a link is broken when only this origin refuses the token', () => {
  const answers = [
    readMediaAnswer(401),
    readMediaAnswer(404, { detail: 'No file' }),
    readMediaAnswer(404, '<html>'),
    readMediaAnswer(500),
  ];
  expect(answers).toEqual(['denied', 'ok', 'denied', 'unknown']);
  expect([
    mediaBroken('denied', 'ok'),
    mediaBroken('denied', 'unknown'),
    mediaBroken('denied', 'denied'),
  ]).toEqual([true, false, false]);
});

test('on the mainland only a broken link makes the app leave home at once', () => {
  expect([
    movesAtOnce(true, true, false),
    movesAtOnce(true, true, true),
    movesAtOnce(false, true, false),
  ]).toEqual([false, true, true]);
});

test.each([
  ['just after a switch', 299_999, 50, false, true],
  ['later', 300_000, 50, false, false],
  ['silent', 1, noAnswer, false, false],
  ['back home', 1, 50, true, false],
])('an origin is kept for a while after a switch: %s', (_, since, currentMs, backHome, held) => {
  expect(holdsBack(1_000_000 + since, 1_000_000, currentMs, backHome)).toBe(held);
});

test('away from home the probes become rarer', () => {
  const seconds = (mainland: boolean) =>
    [0, 1, 2, 3, 4, 99].map((probes) => reprobeDelay(true, probes, 0, mainland) / 1000);
  expect(seconds(false)).toEqual([60, 120, 240, 480, 600, 600]);
  expect(seconds(true)).toEqual([60, 120, 120, 120, 120, 120]);
  expect([reprobeDelay(true, 0, 90_000), reprobeDelay(false, 5, 90_000)]).toEqual([91_000, 600_000]);
});
