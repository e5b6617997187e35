export { BrowserScreen as default } from '@/cloud-browser/BrowserScreen';
