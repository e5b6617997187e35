/*
 * Draws the open question and fits the form again whenever its layout changes. Choices are kept on
 * the chat together with the question's key, so they outlive this component.
 */
import { useRef } from 'react';
import { View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { AskQuestionForm } from '@/render/cards/questions/AskQuestionForm';
import type { AskQuestion } from '@/render/cards/questions/askRecords';
import { fitAskForm } from '../scrolling/fitAskForm';
import { answerWaitingAsk } from './waitingAsk';

/** The open question of a reply. What was chosen stays when the form is drawn anew. */
export function WaitingAskForm({ ask, askKey }: { ask: AskQuestion; askKey: string }) {
  const chat = useChat();
  const view = useRef<View>(null);
  // Only choices kept under the same key are handed back; a different question remounts the form
  // and starts without them.
  const kept = chat.askDraftRef;
  return (
    <View key={askKey} ref={view} onLayout={() => void fitAskForm(chat, view.current)}>
      <AskQuestionForm
        ask={ask}
        saved={kept?.key === askKey ? kept.state : undefined}
        onKeep={(state) => {
          chat.askDraftRef = { key: askKey, state };
        }}
        onSend={(answer) => answerWaitingAsk(chat, answer)}
      />
    </View>
  );
}
