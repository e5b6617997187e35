export { WebsiteData as default } from '@/cloud-browser/WebsiteData';
