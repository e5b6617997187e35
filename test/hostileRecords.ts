import { randomNumbers } from './randomNumbers';

/** Values of the wrong type that JSON can bring: no reader of a record may throw on them. */
const VALUES: readonly unknown[] = [
  null,
  '',
  ' ',
  0,
  -1,
  1e300,
  true,
  [],
  {},
  [null, 'x', []],
  { toString: 1, length: -1 },
  'x'.repeat(5000),
  '=((((1',
  '%E0%A4%A',
  '\ud800',
  'https://\ud800/\ud800',
  'javascript:alert(1)',
  'https://',
  'http://[::1',
  '//a',
  '2026-99-99T99:99',
  '#zzz',
  '__proto__',
];

export function hostileCopies(sample: object, count: number, seed = 1): unknown[] {
  const random = randomNumbers(seed);
  return Array.from({ length: count }, () => {
    const copy: unknown = JSON.parse(JSON.stringify(sample));
    for (let changes = 1 + random(3); changes > 0; changes -= 1) {
      let place = copy as object;
      for (;;) {
        const keys = Object.keys(place);
        const key = keys[random(keys.length)];
        if (key === undefined) break;
        const inner: unknown = Reflect.get(place, key);
        if (typeof inner === 'object' && inner !== null && random(4)) {
          place = inner;
          continue;
        }
        if (random(5)) Reflect.set(place, key, structuredClone(VALUES[random(VALUES.length)]));
        else Reflect.deleteProperty(place, key);
        break;
      }
    }
    return copy;
  });
}
