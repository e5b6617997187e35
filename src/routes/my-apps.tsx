export { MyAppsRetired as default } from '@/shell/navigator/RetiredRoutes';
