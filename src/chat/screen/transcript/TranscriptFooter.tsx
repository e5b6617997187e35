import { type ReactNode, useCallback } from 'react';
import { View } from 'react-native';
import { measurePin } from '@/chat/scrolling/rowPin';
import { useChat } from '@/chat/state/ChatContext';
import { LiveStatus } from '@/render/steps/status/LiveStatus';

/** Ends with the space that a pinned message needs below it. */
export function TranscriptFooter({ isWaiting, children }: { isWaiting: boolean; children: ReactNode }) {
  const chat = useChat();
  const blankHeight = chat.pinBlank.use((height) => height ?? 0);
  const setEndMarker = useCallback(
    (view: View | null) => {
      chat.views.endMarker = view;
    },
    [chat],
  );
  return (
    <>
      {isWaiting && <LiveStatus />}
      {children}
      <View ref={setEndMarker} collapsable={false} onLayout={() => void measurePin(chat)} />
      {blankHeight > 0 && <View style={{ height: blankHeight }} />}
    </>
  );
}
