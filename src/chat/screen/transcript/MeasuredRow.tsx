import { memo, useCallback } from 'react';
import { View } from 'react-native';
import { TranscriptRow } from '@/chat/screen/rows/TranscriptRow';
import { measurePin } from '@/chat/scrolling/rowPin';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';

/** A row whose position can be measured, to scroll to it or to keep it in place. */
export const MeasuredRow = memo(({ row }: { row: ChatRow }) => {
  const chat = useChat();
  const { id } = row;
  const setView = useCallback(
    (view: View | null) => {
      // On the web, React Native calls refs with null instead of the returned clean-up.
      if (view) chat.views.rows.set(id, view);
      else chat.views.rows.delete(id);
      return () => void chat.views.rows.delete(id);
    },
    [chat, id],
  );
  const onLayout = () => {
    if (chat.pin?.id === id) void measurePin(chat);
  };
  return (
    <View ref={setView} collapsable={false} onLayout={onLayout}>
      <TranscriptRow row={row} />
    </View>
  );
});
