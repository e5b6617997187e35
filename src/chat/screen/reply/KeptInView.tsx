import { type ReactNode, useEffect, useRef } from 'react';
import { View } from 'react-native';
import { fitAskForm } from '@/chat/scrolling/fitAskForm';
import { useChat } from '@/chat/state/ChatContext';

type KeptInViewProps = {
  /** The user is asked for something here, now. */
  asks?: boolean;
  children: ReactNode;
};

/** What a reply needs of the user doesn't grow out of view. */
export function KeptInView({ asks = true, children }: KeptInViewProps) {
  const chat = useChat();
  const view = useRef<View>(null);
  // Text above it moves it without a new layout of its own.
  useEffect(() => {
    if (asks) void fitAskForm(chat, view.current);
  }, [chat, asks]);
  return (
    <View ref={view} onLayout={() => void (asks && fitAskForm(chat, view.current))}>
      {children}
    </View>
  );
}
