export { Profile as default } from '@/auth/profile/ProfileEditor';
