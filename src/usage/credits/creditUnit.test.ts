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
  ['nothing remembered', {}, null, 1000],
  ['remembered', { 'duriv.creditUnit': '1' }, null, 1],
  ['the server has spoken first', { 'duriv.creditUnit': '1000' }, '1', 1],
])('unit at the start: %s', async (_, stored, heard, expected) => {
  start(stored);
  if (heard) unit.noteCreditUnitFrom(header(heard));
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

test('a change is told once and stored, at the second try if need be', async () => {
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
