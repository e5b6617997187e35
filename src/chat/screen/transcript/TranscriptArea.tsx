import { useCallback, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { clearSelectionByTap } from '@/chat/draft/selectionQuote';
import { SelectionAsk } from '@/chat/screen/composer-bar/SelectionAsk';
import { useSelectionAsk } from '@/chat/screen/composer-bar/useSelectionAsk';
import { revealTranscript } from '@/chat/scrolling/revealTranscript';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { useHasRows } from '@/chat/transcript/useHasRows';
import { SearchHitContext } from '@/render/search-text/searchHitContext';
import { MessageTextSelectionContext } from '@/render/selectable-text/textSelectionContext';
import { StepsForGuestContext } from '@/render/steps/labels/stepWording';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { useTapToDismissKeyboard } from '@/ui/keyboard/useTapToDismissKeyboard';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { useNativeDriver } from '@/ui/motion';
import { EmptyChat } from './EmptyChat';
import { FocusProgress } from './FocusProgress';
import { HistoryError } from './HistoryError';
import { LoadingOlder } from './LoadingOlder';
import { ScrollToBottomButton } from './ScrollToBottomButton';
import { TranscriptList } from './TranscriptList';
import { TranscriptPlaceholder } from './TranscriptPlaceholder';

const FADE_IN_MS = 140;

function useReveal() {
  const { revealed } = useChat();
  const isRevealed = revealed.use();
  const [revealOpacity] = useState(() => new Animated.Value(isRevealed ? 1 : 0));
  const [hasFadedIn, setFadedIn] = useState(isRevealed);
  useEffect(() => {
    if (!isRevealed) {
      revealOpacity.setValue(0);
      return setFadedIn(false);
    }
    const easing = Easing.out(Easing.quad);
    const fade = Animated.timing(revealOpacity, {
      toValue: 1,
      duration: FADE_IN_MS,
      easing,
      useNativeDriver,
    });
    fade.start(({ finished }) => finished && setFadedIn(true));
    return () => fade.stop();
  }, [isRevealed, revealOpacity]);
  return { revealOpacity, hasFadedIn };
}

export function TranscriptArea() {
  const chat = useChat();
  const column = useColumn(READING_WIDTH);
  const { revealOpacity, hasFadedIn } = useReveal();
  const hasRows = useHasRows(chat);
  const isHistoryTried = chat.historyTried.use();
  const isCutOff = chat.historyQuery.use((read) => read.isCutOff);
  const isHistoryLoaded = chat.historyQuery.use(({ isSuccess }) => isSuccess);
  const isNew = chat.conversationId.use((id) => id === NEW_CHAT);
  const wasCreatedHere = chat.createdHere.use();

  const isGuest = chat.memberRole.use(isGuestRole);
  const hit = chat.searchHitMark.use();
  const selectionAsk = useSelectionAsk(chat);
  const tapHandlers = useTapToDismissKeyboard(() => clearSelectionByTap(chat));
  const onTouchStart = (touch: Parameters<typeof tapHandlers.onTouchStart>[0]) => {
    chat.views.touchedAt = Date.now();
    tapHandlers.onTouchStart(touch);
  };
  const setFrame = useCallback(
    (view: View | null) => {
      chat.views.frame = view;
    },
    [chat],
  );

  const isRevealed = chat.revealed.use();
  const isEmpty = !hasRows && (isNew || wasCreatedHere || (isHistoryTried && isHistoryLoaded));
  useEffect(() => {
    if (isEmpty && !isRevealed) revealTranscript(chat);
  }, [chat, isEmpty, isRevealed]);

  if (isEmpty) return <EmptyChat />;
  if (!hasRows && (isHistoryTried || isCutOff)) return <HistoryError />;
  return (
    <View style={[styles.area, styles.clipped]}>
      {hasRows && (
        <Animated.View style={[styles.area, { opacity: revealOpacity }]}>
          <View
            ref={setFrame}
            collapsable={false}
            style={styles.area}
            {...tapHandlers}
            onTouchStart={onTouchStart}
          >
            <MessageTextSelectionContext value={selectionAsk}>
              <SearchHitContext value={hit}>
                <StepsForGuestContext value={isGuest}>
                  <TranscriptList />
                </StepsForGuestContext>
              </SearchHitContext>
              <SelectionAsk />
            </MessageTextSelectionContext>
          </View>
        </Animated.View>
      )}
      {!(hasRows && hasFadedIn) && (
        <TranscriptPlaceholder rowsOpacity={revealOpacity} coversRows={hasRows} column={column} />
      )}
      <LoadingOlder />
      <FocusProgress />
      <ScrollToBottomButton />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  // A keyboard and a long draft leave so little space that the scroll button would cover the header.
  clipped: { overflow: 'hidden' },
});
