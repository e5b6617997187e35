export { AppsRedirect as default } from '@/shell/navigator/RetiredRoutes';
