export { RetiredAssistants as default } from '@/shell/navigator/RetiredRoutes';
