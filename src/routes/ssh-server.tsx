export { SshServerRoute as default } from '@/computers/ssh/SshServerPage';
