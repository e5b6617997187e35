export { ComputerFiles as default } from '@/computers/files/ComputerFiles';
