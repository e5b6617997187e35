export { default } from '@/community/TopicPage';
