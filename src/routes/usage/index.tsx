export { UsageScreen as default } from '@/usage/overview/UsageScreen';
