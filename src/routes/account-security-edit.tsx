export { AccountSecurityEdit as default } from '@/auth/security/AccountSecurityEdit';
