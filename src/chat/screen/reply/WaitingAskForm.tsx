import { keepHalfAnswers } from '@/chat/asks/lostAnswers';
import { answerWaitingAsk } from '@/chat/sending/waitingAsk';
import { useChat } from '@/chat/state/ChatContext';
import { AskQuestionForm } from '@/render/cards/questions/AskQuestionForm';
import type { AskQuestion } from '@/render/cards/questions/askRecords';
import { AskedBy } from './AskedBy';
import { KeptInView } from './KeptInView';

type OpenAsk = { ask: AskQuestion; askKey: string; bare?: boolean };

export const WaitingAskForm = (open: OpenAsk) => (
  <KeptInView key={open.askKey}>
    <OpenAskForm {...open} />
  </KeptInView>
);

export function OpenAskForm({ ask, askKey, bare }: OpenAsk) {
  const chat = useChat();
  const kept = chat.halfAnswers.get();
  // A full-screen call shows the same question in a second form. The key remounts this one afterwards, so
  // that it continues with the answers given there.
  const isCovered = chat.callViewFull.use();
  return (
    <>
      <AskedBy />
      <AskQuestionForm
        key={String(isCovered)}
        ask={ask}
        frameless={bare}
        saved={kept?.key === askKey ? kept.state : undefined}
        onDraftChange={(state) => keepHalfAnswers(chat, { key: askKey, state })}
        onSend={(answer) => answerWaitingAsk(chat, answer)}
      />
    </>
  );
}
