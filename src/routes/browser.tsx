export { BrowserScreen as default } from '@/browser/BrowserScreen';
