export { TodayTasksScreen as default } from '@/routines/list/ScheduledTasks';
