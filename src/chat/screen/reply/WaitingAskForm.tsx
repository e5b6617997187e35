import { keepHalfAnswers } from '@/chat/asks/lostAnswers';
import { answerWaitingAsk } from '@/chat/sending/answerWaitingAsk';
import { useChat } from '@/chat/state/ChatContext';
import { AskQuestionForm } from '@/render/cards/questions/AskQuestionForm';
import type { AskQuestion } from '@/render/cards/questions/askRecords';
import { AskedBy } from './AskedBy';
import { ScrolledIntoView } from './ScrolledIntoView';

type OpenAsk = {
  ask: AskQuestion;
  askKey: string;
  /** Without a frame, because a dialog has one. */
  frameless?: boolean;
};

export const WaitingAskForm = (props: OpenAsk) => (
  <ScrolledIntoView key={props.askKey}>
    <OpenAskForm {...props} />
  </ScrolledIntoView>
);

export function OpenAskForm({ ask, askKey, frameless }: OpenAsk) {
  const chat = useChat();
  const saved = chat.halfAnswers.get();
  // A full-screen call shows the same question in a second form. The key remounts this one afterwards, so
  // that it continues with the answers given there.
  const isCovered = chat.callViewFull.use();
  return (
    <>
      <AskedBy />
      <AskQuestionForm
        key={String(isCovered)}
        ask={ask}
        frameless={frameless}
        saved={saved?.key === askKey ? saved.state : undefined}
        onDraftChange={(state) => keepHalfAnswers(chat, { key: askKey, state })}
        onSend={(answer) => answerWaitingAsk(chat, answer)}
      />
    </>
  );
}
