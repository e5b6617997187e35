import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { waitingAsk } from '@/chat/asks/liveAsk';
import { useOpenAskKey } from '@/chat/screen/reply/ReplyAsk';
import { OpenAskForm } from '@/chat/screen/reply/WaitingAskForm';
import { useChat } from '@/chat/state/ChatContext';
import { FromAssistant } from '@/render/AssistantWords';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { space } from '@/ui/theme/scales';

/** What a task of the call asks back, above the call while that covers the chat. */
export function CallAsk({ isCovered }: { isCovered: boolean }) {
  const chat = useChat();
  const frame = useSheetFrame();
  const waiting = chat.chatRows.use(() => waitingAsk(chat));
  const askKey = useOpenAskKey(waiting?.ask, waiting?.replyId ?? '');
  // What was asked before the call, or put aside here, is answered in the chat.
  const [known, setKnown] = useState(askKey);
  const isNew = askKey !== '' && askKey !== known;
  // The card keeps its words while it goes.
  const last = useRef({ ask: waiting?.ask, askKey });
  if (isNew) last.current = { ask: waiting?.ask, askKey };
  const { ask, askKey: shownKey } = last.current;
  return (
    <DialogCard
      visible={isCovered && isNew}
      unasked={shownKey}
      label={ask?.question}
      frame={frame}
      needsAnswer
      onClose={() => setKnown(askKey)}
      style={styles.card}
    >
      <ScrollView keyboardShouldPersistTaps="handled">
        {ask && (
          <FromAssistant>
            <OpenAskForm key={shownKey} ask={ask} askKey={shownKey} bare />
          </FromAssistant>
        )}
      </ScrollView>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  card: { paddingTop: space.sm, paddingHorizontal: space.sm, paddingBottom: space.sm },
});
