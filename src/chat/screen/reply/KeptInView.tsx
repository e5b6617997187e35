import { type ReactNode, useEffect, useRef } from 'react';
import { View } from 'react-native';
import { fitAskForm } from '@/chat/scrolling/fitAskForm';
import { useChat } from '@/chat/state/ChatContext';

type KeptInViewProps = {
  /** Whether the user can answer now. */
  asks?: boolean;
  children: ReactNode;
};

/** The list scrolls to the children when they appear. */
export function KeptInView({ asks = true, children }: KeptInViewProps) {
  const chat = useChat();
  const view = useRef<View>(null);
  useEffect(() => {
    const form = view.current;
    if (!asks || !form) return;
    chat.views.forms.add(form);
    return () => {
      chat.views.forms.delete(form);
      chat.views.focusedField = null;
    };
  }, [chat, asks]);
  return (
    <View
      ref={view}
      onLayout={() => asks && void fitAskForm(chat, view.current)}
      onFocus={({ target }) => {
        chat.views.focusedField = target;
      }}
      onBlur={() => {
        chat.views.focusedField = null;
      }}
    >
      {children}
    </View>
  );
}
