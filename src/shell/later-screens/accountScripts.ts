export * as accountParts from './accountParts';

/** What people see first who are signed in. */
export const screens = require.context(
  '../../routes',
  true,
  /^\.\/(\(tabs\)\/(_layout|assistant)|chat\/\[id\])\.tsx$/,
);

export const fetchNext = () => import('./everyScreen');
