export { ProjectScreen as default } from '@/work/projects/ProjectScreen';
