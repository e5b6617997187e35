export { CommunityTab as default } from '@/shell/navigator/RetiredRoutes';
