export { default } from '@/community/post-page/PostPage';
