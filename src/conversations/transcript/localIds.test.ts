// Loads the module twice under a frozen clock, so only the random start value can separate the
// ids.
test('two devices that write in the same moment give their messages two ids', () => {
  jest.useFakeTimers();
  const ids = ['phone', 'tablet'].map(() => {
    jest.resetModules();
    const { nextId }: typeof import('./localIds') = require('./localIds');
    return nextId('u');
  });
  jest.useRealTimers();
  expect(new Set(ids).size).toBe(2);
});
