export { default } from '@/community/UserPage';
