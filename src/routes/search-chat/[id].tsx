export { SearchChatScreen as default } from '@/search/SearchChatScreen';
