import { type ReactNode, useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { answerBrowserSignIn } from '@/chat/asks/answerBrowserSignIn';
import { waitingAsk } from '@/chat/asks/liveAsk';
import { AskedBy } from '@/chat/screen/reply/AskedBy';
import { useOpenAskKey } from '@/chat/screen/reply/ReplyAsk';
import { OpenAskForm } from '@/chat/screen/reply/WaitingAskForm';
import { useChat } from '@/chat/state/ChatContext';
import { BrowserSignInCard } from '@/cloud-browser/sign-in/BrowserSignInCard';
import { useBrowserLogins } from '@/cloud-browser/sign-in/loginNotes';
import { HasFrameContext } from '@/cloud-browser/sign-in/RequestCard';
import { AssistantWordsFrame } from '@/render/AssistantWords';
import { plainWords } from '@/render/plain-text/plainWords';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { space } from '@/ui/theme/scales';
import { sharedVoiceCall } from '@/voice/call/session/sharedCall';

/** Returns the first question that came up during the call. Older and dismissed ones are answered in the chat. */
function useNewAsk(askKeys: readonly string[]) {
  // All questions that wait while the call connects are older. In a call that was already running when this
  // chat opened, they may be new.
  const [closedKeys, setClosedKeys] = useState(() =>
    sharedVoiceCall().state === 'connecting' ? askKeys : [],
  );
  const askKey = askKeys.find((key) => !closedKeys.includes(key)) ?? '';
  return { askKey, onClose: () => setClosedKeys([...closedKeys, askKey]) };
}

type DialogAboveCallProps = {
  isCallFull: boolean;
  askKey: string;
  onClose: () => void;
  label?: string;
  children: ReactNode;
};

/** Covers a full-screen call with a request. While the dialog closes, it keeps its content. */
function DialogAboveCall({ isCallFull, askKey, onClose, label, children }: DialogAboveCallProps) {
  const frame = useSheetFrame();
  const isNew = askKey !== '';
  const last = useRef({ askKey, label, children });
  if (isNew) last.current = { askKey, label, children };
  return (
    <DialogCard
      visible={isCallFull && isNew}
      label={last.current.label}
      frame={frame}
      needsAnswer
      onClose={onClose}
      style={styles.card}
    >
      <ScrollView key={last.current.askKey} keyboardShouldPersistTaps="handled">
        {last.current.children}
      </ScrollView>
    </DialogCard>
  );
}

/** A question of the assistant that came up during a call. */
export function CallAsk({ isCallFull }: { isCallFull: boolean }) {
  const chat = useChat();
  const waiting = chat.chatRows.use(() => waitingAsk(chat));
  const askKey = useOpenAskKey(waiting?.ask, waiting?.replyId ?? '');
  const newAsk = useNewAsk(askKey ? [askKey] : []);
  return (
    <DialogAboveCall isCallFull={isCallFull} {...newAsk} label={plainWords(waiting?.ask.question ?? '')}>
      {waiting && (
        <AssistantWordsFrame>
          <OpenAskForm key={askKey} ask={waiting.ask} askKey={askKey} frameless />
        </AssistantWordsFrame>
      )}
    </DialogAboveCall>
  );
}

/** A sign-in in the assistant's browser that came up during a call. */
export function CallSignInRequest({ isCallFull }: { isCallFull: boolean }) {
  const chat = useChat();
  const isGuest = chat.memberRole.use(isGuestRole);
  const notes = useBrowserLogins(chat.conversationId.use());
  const pending = isGuest ? [] : notes.filter(({ status }) => status === 'pending');
  const newAsk = useNewAsk(pending.map((one) => one.request_id));
  const note = pending.find((one) => one.request_id === newAsk.askKey);
  return (
    <DialogAboveCall isCallFull={isCallFull} {...newAsk}>
      <AskedBy />
      {note && (
        <HasFrameContext value={false}>
          <BrowserSignInCard card={note} onAnswered={(...answer) => answerBrowserSignIn(chat, ...answer)} />
        </HasFrameContext>
      )}
    </DialogAboveCall>
  );
}

const styles = StyleSheet.create({
  card: { paddingTop: space.sm, paddingHorizontal: space.sm, paddingBottom: space.sm },
});
