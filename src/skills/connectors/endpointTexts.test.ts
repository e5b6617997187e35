import {
  endpointName,
  filledValues,
  lacksRequiredValue,
  samplesOf,
  secondsOf,
  statusText,
} from './endpointTexts';

test.each([
  [{ id: 'a:b', testable: true }, 'x.search'],
  [{ id: 'a:b:c', testable: false }, 'x.c'],
  [{ id: 'amap:b', testable: true }, 'amap:b'],
  [{ id: 'trending', testable: true }, 'trending'],
])('the name of the endpoint %o is %s', (endpoint, expected) => {
  expect(endpointName('x', endpoint)).toBe(expected);
});

test('only parameters with a value are sent', () => {
  const params = [
    { name: 'q', required: true, sample: 'sea' },
    { name: 'limit', sample: 20 },
    { name: 'from', sample: 0 },
  ];
  const samples = samplesOf(params);
  expect(samples).toEqual({ q: 'sea', limit: '20', from: '' });
  expect(filledValues(params, { ...samples, q: ' salt ', from: '  ' })).toEqual({ q: 'salt', limit: '20' });
  expect([samples, { ...samples, q: '  ' }].map((values) => lacksRequiredValue(params, values))).toEqual([
    false,
    true,
  ]);
});

test.each([
  [1234, '1.2'],
  [9999, '10.0'],
  [10_000, '10'],
  [12_500, '13'],
])('%d ms are shown as %s s', (elapsed, expected) => {
  expect(secondsOf(elapsed)).toBe(expected);
});

test.each([
  [204, 'statusOk'],
  [0, 'statusOffline'],
  [401, 'statusFailed'],
  [503, 'statusDown'],
])('text for the status %d: %s', (status, expected) => {
  expect(statusText(status)).toBe(`connectors.${expected}`);
});
