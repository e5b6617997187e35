export { ProfileSetup as default } from '@/auth/profile/ProfileEditor';
