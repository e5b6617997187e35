/*
 * Shows the room screen with search as its navigation origin.
 */
import { RoomScreen } from '@/rooms/RoomScreen';

export const SearchRoomScreen = () => <RoomScreen navigationOrigin="search" />;
