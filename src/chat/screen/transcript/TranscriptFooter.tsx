import { type ReactNode, useCallback } from 'react';
import { View } from 'react-native';
import { measurePin } from '@/chat/scrolling/rowPin';
import { useChat } from '@/chat/state/ChatContext';
import { LiveStatus } from '@/render/steps/status/LiveStatus';

export function TranscriptFooter({ isWaiting, children }: { isWaiting: boolean; children: ReactNode }) {
  const chat = useChat();
  const blank = chat.pinBlank.use((height) => height ?? 0);
  const setEnd = useCallback(
    (view: View | null) => {
      chat.views.endMarker = view;
    },
    [chat],
  );
  return (
    <>
      {isWaiting && <LiveStatus />}
      {children}
      <View ref={setEnd} collapsable={false} onLayout={() => void measurePin(chat)} />
      {blank > 0 && <View style={{ height: blank }} />}
    </>
  );
}
