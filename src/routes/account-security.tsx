export { AccountSecurity as default } from '@/auth/security/AccountSecurity';
