export { ComputersScreen as default } from '@/computers/ComputersScreen';
