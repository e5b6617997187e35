export * as accountParts from './accountParts';

/** What people see first who are signed in. */
export const accountScreens = require.context(
  '../../routes',
  true,
  /^\.\/(\(tabs\)\/(_layout|assistant)|chat\/\[id\])\.tsx$/,
);

// Asked for here, the other screens come without what is here already.
export const fetchEveryScreen = () => import('./everyScreen');
