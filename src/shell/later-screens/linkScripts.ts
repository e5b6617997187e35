export { ViewerScreen } from '@/viewer/screen/ViewerScreen';

/** Where other links lead: files and small apps. */
export const screens = require.context(
  '../../routes',
  true,
  /^\.\/(shared-file|web\/share\/\[token\]|app-run)\.tsx$/,
);

export const fetchNext = () => import('./accountScripts');
