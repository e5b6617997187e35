export { FilesWorksScreen as default } from '@/work/files-tab/FilesWorksScreen';
