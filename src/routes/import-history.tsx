export { ImportHistoryScreen as default } from '@/settings/history-import/ImportHistoryScreen';
