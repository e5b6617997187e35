import { keepHalfAnswers } from '@/chat/asks/lostAnswers';
import { answerWaitingAsk } from '@/chat/sending/waitingAsk';
import { useChat } from '@/chat/state/ChatContext';
import { AskQuestionForm } from '@/render/cards/questions/AskQuestionForm';
import type { AskQuestion } from '@/render/cards/questions/askRecords';
import { AskedBy } from './AskedBy';
import { KeptInView } from './KeptInView';

type OpenAsk = { ask: AskQuestion; askKey: string; bare?: boolean };

/** The open question of a reply, in its place. */
export const WaitingAskForm = (open: OpenAsk) => (
  <KeptInView key={open.askKey}>
    <OpenAskForm {...open} />
  </KeptInView>
);

/** What was chosen stays when the form is drawn anew. */
export function OpenAskForm({ ask, askKey, bare }: OpenAsk) {
  const chat = useChat();
  const kept = chat.halfAnswers.get();
  // A call that covers the chat has a form of its own for the same question: each goes on where the other was left.
  const isCovered = chat.callViewFull.use();
  return (
    <>
      <AskedBy />
      <AskQuestionForm
        key={String(isCovered)}
        ask={ask}
        bare={bare}
        saved={kept?.key === askKey ? kept.state : undefined}
        onKeep={(state) => keepHalfAnswers(chat, { key: askKey, state })}
        onSend={(answer) => answerWaitingAsk(chat, answer)}
      />
    </>
  );
}
