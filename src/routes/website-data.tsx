export { WebsiteData as default } from '@/browser/WebsiteData';
