export { ContactsScreen as default } from '@/rooms/friends/ContactsScreen';
