export * as accountParts from './accountParts';

export const screens = require.context(
  '../../routes',
  true,
  /^\.\/(\(tabs\)\/(_layout|assistant)|chat\/\[id\])\.tsx$/,
);

// The import stands here so that the next bundle leaves out the modules of this one.
export const fetchNext = () => import('./everyScreen');
