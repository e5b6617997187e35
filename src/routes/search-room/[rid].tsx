import { RoomScreen } from '@/rooms/RoomScreen';

export default function Page() {
  return <RoomScreen navigationOrigin="search" />;
}
