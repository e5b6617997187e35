export { Index as default } from '@/shell/launch/LaunchScreen';
