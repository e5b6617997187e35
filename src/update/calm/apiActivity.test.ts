test('requests running for more than ten seconds don’t count as activity', () => {
  const { apiQuietFor, noteApiStart } = require('./apiActivity') as typeof import('./apiActivity');
  const endSlow = noteApiStart(1000);
  const endQuick = noteApiStart(2000);
  endQuick(3000);
  expect([10_999, 11_000].map(apiQuietFor)).toEqual([0, 8000]);
  endQuick(9000);
  expect(apiQuietFor(11_000)).toBe(8000);
  endSlow(12_000);
  expect(apiQuietFor(12_500)).toBe(500);
});
