import { RoomScreen } from '@/rooms/RoomScreen';

/** A chat with a friend opened from the search results; "back" returns to them. */
export const SearchRoomScreen = () => <RoomScreen navigationOrigin="search" />;
