export { ComputerScreenPage as default } from '@/computers/device-screen/ComputerScreenPage';
