export { CloudComputerScreen as default } from '@/computers/CloudComputerScreen';
