const { workers } = require('./scripts/workers');

/** Journeys through the running app in a real browser, each file with a service of its own. */
module.exports = {
  testEnvironment: '<rootDir>/e2e/JourneyEnvironment.ts',
  testMatch: ['<rootDir>/e2e/**/*.journey.ts'],
  globalSetup: '<rootDir>/e2e/findBrowser.ts',
  // A busy machine takes minutes for a journey of many steps. What never comes ends it sooner.
  testTimeout: 600_000,
  maxWorkers: workers({ gigabytesEach: 1.5 }),
  moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1', '^@service/(.*)$': '<rootDir>/service/$1' },
  transform: { '\\.[jt]sx?$': ['babel-jest', { configFile: './test/babel.logic.js' }] },
  transformIgnorePatterns: ['/node_modules/(?!(hono|@hono|@exodus|@sparticuz))'],
};
