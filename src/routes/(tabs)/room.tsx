export { RoomTab as default } from '@/rooms/RoomScreen';
