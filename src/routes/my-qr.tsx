export { MyQr as default } from '@/shell/navigator/RetiredRoutes';
