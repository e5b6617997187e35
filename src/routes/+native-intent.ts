export { openAddressOnce as redirectSystemPath } from '@/shell/navigator/addressOnce';
