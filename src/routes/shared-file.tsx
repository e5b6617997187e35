export { SharedFileScreen as default } from '@/sharing/viewer/SharedFileScreen';
