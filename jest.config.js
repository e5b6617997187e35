const { readdirSync } = require('node:fs');
const { join } = require('node:path');
const { workers } = require('./scripts/workers');

// The device's clock reads the same wherever the tests run.
process.env.TZ = 'UTC';

const aliases = {
  '^@/(.*)$': '<rootDir>/src/$1',
  '^@service/(.*)$': '<rootDir>/service/$1',
  '^@test/(.*)$': '<rootDir>/test/$1',
};

// Logic is tested without a device: each double in test/platform stands in for the service of its name.
const doubles = Object.fromEntries(
  readdirSync(join(__dirname, 'test/platform'), { recursive: true })
    .filter((file) => /^[\w/]+\.tsx?$/.test(file))
    .map((file) => file.replace(/\.tsx?$/, ''))
    .map((name) => [`^@/platform/${name}$`, `<rootDir>/test/platform/${name}`]),
);

const ignored = ['/node_modules/', '<rootDir>/dist', '<rootDir>/android', '<rootDir>/.cache'];

/** Published as modules only. */
const MODULES = '@exodus/bytes|eventsource-parser|uuid|markdown-it|get-east-asian-width';

module.exports = {
  // Busy machines are slow: only what hangs shall end here.
  testTimeout: 240_000,
  maxWorkers: workers({ gigabytesEach: 1 }),
  projects: [
    {
      displayName: 'logic',
      testEnvironment: '<rootDir>/test/PhoneEnvironment.ts',
      setupFiles: ['<rootDir>/test/setupLogic.ts'],
      setupFilesAfterEnv: ['<rootDir>/test/untilFaultsShow.ts'],
      testMatch: ['<rootDir>/{src,service,soak,scripts,test}/**/*.test.ts'],
      testPathIgnorePatterns: ignored,
      moduleNameMapper: {
        ...doubles,
        '^@/lib/buildSettings$': '<rootDir>/test/buildSettings.ts',
        ...aliases,
      },
      transform: { '\\.[jt]sx?$': ['babel-jest', { configFile: './test/babel.logic.js' }] },
      transformIgnorePatterns: [`/node_modules/(?!(expo-|@expo|hono|@hono|${MODULES}))`],
    },
    {
      displayName: 'views',
      preset: 'jest-expo/android',
      testEnvironment: '<rootDir>/test/PhoneEnvironment.ts',
      testEnvironmentOptions: { customExportConditions: ['require', 'react-native'] },
      testMatch: ['<rootDir>/src/**/*.test.tsx'],
      testPathIgnorePatterns: ignored,
      resolver: 'react-native-worklets/jest/resolver.js',
      // As for the engine of phones, which needs fewer changes: they take most of a first run.
      transform: {
        '\\.[jt]sx?$': [
          'babel-jest',
          { caller: { name: 'metro', bundler: 'jest', platform: 'android', engine: 'hermes' } },
        ],
      },
      setupFilesAfterEnv: ['<rootDir>/test/setupViews.ts', '<rootDir>/test/untilFaultsShow.ts'],
      transformIgnorePatterns: [
        `/node_modules/(?!(react-native|@react-native|expo|@expo|@react-navigation|standard-navigation|${MODULES}))`,
        '/node_modules/(react-native-reanimated/plugin|@react-native/babel-preset)/',
      ],
      moduleNameMapper: aliases,
    },
  ],
};
