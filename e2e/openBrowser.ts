export { openSharedBrowser as default } from './sharedBrowser';
