export { default } from '@/community/compose/ComposeScreen';
