import { LaterScreen } from './LaterScreen';

/** The way into the app. */
const firstScreens = require.context(
  '../../routes',
  true,
  /^\.\/(_layout|index|\+not-found|login|onboarding)\.tsx$/,
);
const isFirst = new Set(firstScreens.keys());

// Addresses are known before their screens are there.
const files: string[] = JSON.parse(process.env.EXPO_PUBLIC_SCREENS ?? '[]');

const screenOf = (file: string) =>
  isFirst.has(file)
    ? firstScreens(file)
    : { default: (props: object) => <LaterScreen {...props} file={file} /> };

/** The tree of screens as the router wants it. Most of them come after the first one. */
export const screenTree = Object.assign(screenOf, { keys: () => files, resolve: String, id: 'screens' });
