export { MineHub as default } from '@/routines/today/TodayHub';
