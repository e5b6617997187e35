export { ProjectsScreen as default } from '@/work/projects/ProjectsScreen';
