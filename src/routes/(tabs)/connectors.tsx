export { ConnectorsScreen as default } from '@/shell/navigator/RetiredRoutes';
