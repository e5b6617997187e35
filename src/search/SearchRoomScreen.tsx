import { RoomScreen } from '@/rooms/RoomScreen';

/** A room above the search that has found it. */
export const SearchRoomScreen = () => <RoomScreen navigationOrigin="search" />;
