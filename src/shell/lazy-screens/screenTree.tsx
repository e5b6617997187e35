import { LazyScreen } from './LazyScreen';

const firstScreens = require.context(
  '../../routes',
  true,
  /^\.\/(_layout|index|\+not-found|login|onboarding)\.tsx$/,
);
const isFirst = new Set(firstScreens.keys());

// The router needs all addresses at once, although most screens load later.
const files: string[] = JSON.parse(process.env.EXPO_PUBLIC_SCREENS ?? '[]');

const screenOf = (file: string) =>
  isFirst.has(file)
    ? firstScreens(file)
    : { default: (props: object) => <LazyScreen {...props} file={file} /> };

/** In the form that the router expects from `require.context`. */
export const screenTree = Object.assign(screenOf, { keys: () => files, resolve: String, id: 'screens' });
