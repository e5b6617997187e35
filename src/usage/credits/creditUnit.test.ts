import { refuseWrites } from '@test/device';
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';

let unit: typeof import('./creditUnit');

function start(stored: Record<string, string> = {}) {
  resetKeyValueStorage(stored);
  jest.resetModules();
  unit = require('./creditUnit');
}
const header = (value: string) => new Headers({ 'X-QEL-Credit-Unit': value });

afterEach(() => refuseWrites(null));

test.each([
  ['nothing is stored', {}, null, 1000],
  ['one is stored', { 'duriv.creditUnit': '1' }, null, 1],
  ['the server has sent one first', { 'duriv.creditUnit': '1000' }, '1', 1],
])('unit at the start: %s', async (_, stored, sentUnit, expected) => {
  start(stored);
  if (sentUnit) unit.noteCreditUnitFrom(header(sentUnit));
  await unit.loadCreditUnit();
  expect(unit.creditUnit()).toBe(expected);
});

test('only the two known units count', () => {
  start();
  expect([' 1000 ', '1e3', 1, '', '0', '1.5', '1,000', true, null].map(unit.parseCreditUnit)).toEqual([
    1000,
    1000,
    1,
    ...Array(6).fill(undefined),
  ]);
});

test('a change is reported once, and stored at the second try if the first fails', async () => {
  start();
  await unit.loadCreditUnit();
  const changed = jest.fn();
  unit.onCreditUnitChange(changed);
  refuseWrites(() => true);
  unit.noteCreditUnitFrom({ 'x-qel-credit-unit': '1' });
  await new Promise(setImmediate);
  refuseWrites(null);
  unit.noteCreditUnitFrom(header('1'));
  await new Promise(setImmediate);
  expect(changed.mock.calls).toEqual([[1]]);
  expect(storedTexts()).toEqual({ 'duriv.creditUnit': '1' });
});
