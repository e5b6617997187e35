export { UsageDetail as default } from '@/usage/UsageDetail';
