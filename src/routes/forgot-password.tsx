export { ForgotPassword as default } from '@/auth/login/ForgotPassword';
