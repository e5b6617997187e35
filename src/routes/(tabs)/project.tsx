export { ProjectTab as default } from '@/work/projects/ProjectScreen';
