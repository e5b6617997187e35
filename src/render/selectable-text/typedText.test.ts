import { splitAtAddresses } from './typedText';

test.each([
  ['See https://a.example/b_(c)_d.', 'https://a.example/b_(c)_d'],
  ['(https://a.example/?a=1&b=2), or', 'https://a.example/?a=1&b=2'],
  ['打开https://a.example/b，谢谢', 'https://a.example/b'],
  ['"https://a.example/b.html"!', 'https://a.example/b.html'],
])('the address in %s', (text, address) => {
  const parts = splitAtAddresses(text);
  expect(parts[1]).toBe(address);
  expect(parts.join('')).toBe(text);
});
