export { openAddressOnce as redirectSystemPath } from '@/shell/addresses/addressOnce';
