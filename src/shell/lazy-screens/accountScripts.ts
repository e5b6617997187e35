export * as accountParts from './accountParts';

export const screens = require.context(
  '../../routes',
  true,
  /^\.\/(\(tabs\)\/(_layout|assistant)|chat\/\[id\])\.tsx$/,
);

export const fetchNext = () => import('./everyScreen');
