import { keepHalfAnswers } from '@/chat/asks/lostAnswers';
import { answerWaitingAsk } from '@/chat/sending/waitingAsk';
import { useChat } from '@/chat/state/ChatContext';
import { AskQuestionForm } from '@/render/cards/questions/AskQuestionForm';
import type { AskQuestion } from '@/render/cards/questions/askRecords';
import { KeptInView } from './KeptInView';

/** The open question of a reply. What was chosen stays when the form is drawn anew. */
export function WaitingAskForm({ ask, askKey }: { ask: AskQuestion; askKey: string }) {
  const chat = useChat();
  const kept = chat.halfAnswers.get();
  return (
    <KeptInView key={askKey}>
      <AskQuestionForm
        ask={ask}
        saved={kept?.key === askKey ? kept.state : undefined}
        onKeep={(state) => keepHalfAnswers(chat, { key: askKey, state })}
        onSend={(answer) => answerWaitingAsk(chat, answer)}
      />
    </KeptInView>
  );
}
