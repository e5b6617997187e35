export { ComputerScreen as default } from '@/computers/tab/ComputerScreen';
