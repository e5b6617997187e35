export { ViewerScreen } from '@/viewer/screen/ViewerScreen';

/** Other pages that links open, often for people without an account: shared files and small apps. */
export const screens = require.context(
  '../../routes',
  true,
  /^\.\/(shared-file|web\/share\/\[token\]|app-run)\.tsx$/,
);

export const fetchNext = () => import('./accountScripts');
