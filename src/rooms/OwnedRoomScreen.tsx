import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { User } from '@/api/session/session';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { ToastsAbove } from '@/ui/notices/toastOffset';
import { useToast } from '@/ui/notices/useToast';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RoomSelectionBar } from './actions/RoomSelectionBar';
import { FriendshipEndedBar } from './composer/FriendshipEndedBar';
import { RoomComposer } from './composer/RoomComposer';
import { enterRoom, openRoom } from './following/enterRoom';
import { RoomHeader } from './header/RoomHeader';
import { areFriends } from './messages/roomRecords';
import { jumpToMessage } from './open-room/messageJump';
import type { RoomParameters } from './open-room/openRoom';
import { RoomContext, useRoom } from './RoomContext';
import { RoomDialogs } from './RoomDialogs';
import { openSearch } from './search/roomSearch';
import { useSelecting } from './selection/roomSelection';
import { RoomTranscript } from './transcript/RoomTranscript';

type OwnedRoomScreenProps = {
  user: User;
  id: string;
  title?: string;
  fromSearch: boolean;
  parameters: RoomParameters;
};

export function OwnedRoomScreen({ user, id, title, fromSearch, parameters }: OwnedRoomScreenProps) {
  const toast = useToast();
  const { setParams } = useNavigation<{ setParams(changes: RoomParameters): void }>();
  const [room] = useState(() =>
    openRoom({ user, id, title, fromSearch, surroundings: { toast, setParameters: setParams } }),
  );
  useFocusEffect(useCallback(() => enterRoom(room), [room]));

  const { msg, hitQuery, search } = parameters;
  useEffect(() => {
    if (search !== '1') return;
    openSearch(room);
    room.surroundings.setParameters({ search: undefined });
  }, [room, search]);
  useEffect(() => {
    if (!msg) return;
    jumpToMessage(room, msg, hitQuery);
    // Cleared, so that another link to the same message jumps there again.
    room.surroundings.setParameters({ msg: undefined, hitQuery: undefined });
  }, [room, msg, hitQuery]);
  return (
    <RoomContext value={room}>
      <RoomPage />
    </RoomContext>
  );
}

function RoomPage() {
  const { ui } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  return (
    <View style={[ui.screen, { paddingTop: top, paddingLeft: left, paddingRight: right }]}>
      <RoomHeader />
      <RoomTranscript />
      <RoomFooter />
      <RoomDialogs />
    </View>
  );
}

function RoomFooter() {
  const room = useRoom();
  const { bottom } = useSafeAreaInsets();
  const isOverKeyboard = useKeyboardVisible();
  const canSend = room.snapshot.use(areFriends);
  const isGone = room.loadFailure.use() === 'gone';
  const isInFront = room.isFocused.use();
  const isSelecting = useSelecting(room);
  const isCovered = room.sheet.use((sheet) => sheet?.kind === 'menu' || sheet?.kind === 'profile');
  const [isRecording, setRecording] = useState(false);
  const [height, setHeight] = useState(0);
  if (isGone) return null;
  return (
    <View
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={{ flexShrink: 1, paddingBottom: isOverKeyboard ? 0 : bottom }}
    >
      {isInFront && <ToastsAbove height={height} />}
      {isSelecting ? (
        <RoomSelectionBar />
      ) : canSend || isRecording ? (
        // A recording that is running when the friendship ends can still be finished.
        <RoomComposer active={isInFront && !isCovered} onSpeaking={setRecording} />
      ) : (
        <FriendshipEndedBar />
      )}
    </View>
  );
}
