export { SearchRoomScreen as default } from '@/search/SearchRoomScreen';
