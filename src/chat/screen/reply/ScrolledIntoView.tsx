import { type ReactNode, useEffect, useRef } from 'react';
import { View } from 'react-native';
import { fitAskForm } from '@/chat/scrolling/fitAskForm';
import { useChat } from '@/chat/state/ChatContext';

type ScrolledIntoViewProps = {
  /** Whether the user can answer now. */
  needsAnswer?: boolean;
  children: ReactNode;
};

/** For questions of the assistant: the list scrolls to them when they appear, and to their focused field. */
export function ScrolledIntoView({ needsAnswer = true, children }: ScrolledIntoViewProps) {
  const chat = useChat();
  const view = useRef<View>(null);
  useEffect(() => {
    const form = view.current;
    if (!needsAnswer || !form) return;
    chat.views.forms.add(form);
    return () => {
      chat.views.forms.delete(form);
      chat.views.focusedField = null;
    };
  }, [chat, needsAnswer]);
  return (
    <View
      ref={view}
      onLayout={() => needsAnswer && void fitAskForm(chat, view.current)}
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
