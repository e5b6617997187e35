export { FriendsTab as default } from '@/rooms/friends/ContactsScreen';
