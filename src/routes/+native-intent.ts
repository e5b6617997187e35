export { redirectSystemPath } from '@/shell/navigator/systemPaths';
