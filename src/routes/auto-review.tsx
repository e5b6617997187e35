export { AutoReviewScreen as default } from '@/routines/auto-review/AutoReviewScreen';
