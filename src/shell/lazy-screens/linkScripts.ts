export { ViewerScreen } from '@/viewer/screen/ViewerScreen';

export const screens = require.context(
  '../../routes',
  true,
  /^\.\/(shared-file|web\/share\/\[token\]|app-run)\.tsx$/,
);

export const fetchNext = () => import('./accountScripts');
