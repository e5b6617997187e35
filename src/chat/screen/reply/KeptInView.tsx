import { type ReactNode, useCallback, useEffect, useRef } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { ShowBeginningContext } from '@/browser/sign-in/useBeginning';
import { fitAskForm, showBeginning } from '@/chat/scrolling/fitAskForm';
import { setDetached, updateScrollButton } from '@/chat/scrolling/scrollPosition';
import { useSteady } from '@/chat/scrolling/useSteady';
import { useChat } from '@/chat/state/ChatContext';
import { useIsLive } from '@/chat/state/run';
import { useViewerVisible } from '@/computers/live-frame/useViewerVisible';
import { SteadyContext } from '@/ui/controls/unread';

type KeptInViewProps = {
  /** The user is asked for something here, now. */
  asks?: boolean;
  children: ReactNode;
};

/** What a reply needs of the user doesn't grow out of view, and no answer slides under a finger. */
export function KeptInView({ asks = true, children }: KeptInViewProps) {
  const chat = useChat();
  const view = useRef<View>(null);
  const isLive = useIsLive(chat);
  // Text above it moves it without a new layout of its own.
  const isSteady = useSteady(chat, view, asks && isLive, () => void fitAskForm(chat, view.current));
  const known = useRef(0);
  const noteHeight = useCallback(
    (height: number) => {
      chat.scroll.formsHeight += height - known.current;
      known.current = height;
      updateScrollButton(chat);
    },
    [chat],
  );
  useEffect(() => {
    const form = view.current;
    if (!asks || !form) return;
    chat.views.forms.add(form);
    void fitAskForm(chat, form);
    return () => {
      chat.views.forms.delete(form);
      chat.views.typedField = null;
      // Whoever was looking at it waits for what follows.
      if (chat.scroll.seenForm?.form === form) setDetached(chat, false);
      noteHeight(0);
    };
  }, [chat, asks, noteHeight]);
  const isVisible = useViewerVisible();
  const showFirst = useCallback(() => void showBeginning(chat, view.current), [chat]);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    if (!asks) return;
    noteHeight(nativeEvent.layout.height);
    void fitAskForm(chat, view.current);
  };
  return (
    <View
      ref={view}
      onLayout={onLayout}
      onFocus={({ target }) => {
        chat.views.typedField = target;
      }}
      onBlur={() => {
        chat.views.typedField = null;
      }}
    >
      <SteadyContext value={isSteady}>
        <ShowBeginningContext value={isVisible ? showFirst : null}>{children}</ShowBeginningContext>
      </SteadyContext>
    </View>
  );
}
