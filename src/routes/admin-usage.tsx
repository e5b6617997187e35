export { AdminUsageRoute as default } from '@/usage/operations/AdminUsageScreen';
