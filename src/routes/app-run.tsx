export { AppRunScreen as default } from '@/work/app-runner/AppRunScreen';
