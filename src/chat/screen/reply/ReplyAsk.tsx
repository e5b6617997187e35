import { useCallback } from 'react';
import { StyleSheet } from 'react-native';
import { waitingAsk, waitingAskKey } from '@/chat/asks/liveAsk';
import { useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { useChat } from '@/chat/state/ChatContext';
import { setDisclosed } from '@/chat/state/disclosureState';
import { askIndex, isAnswerUnsent } from '@/chat/transcript/askIndex';
import { displayItems } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { cardStyles } from '@/render/cards/cardStyles';
import { AskAnsweredRow } from '@/render/cards/questions/AskAnsweredRow';
import type { AskAnswer } from '@/render/cards/questions/askAnswers';
import { type AskQuestion, type AskRecord, askQuestionOf } from '@/render/cards/questions/askRecords';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { WaitingAskForm } from './WaitingAskForm';

/** Returns the key of the question if this user can answer it here, and "" if not. */
export function useOpenAskKey(ask: AskQuestion | undefined, replyId: string): string {
  const chat = useChat();
  const lastAnswer = chat.lastAnswer.use();
  const messages = useWaitingMessages(chat);
  // `waitingAsk` depends on the role, too.
  chat.memberRole.use();
  const waiting = chat.chatRows.use(() => {
    const open = waitingAsk(chat);
    return open?.ask.id === ask?.id && open?.replyId === replyId ? open : null;
  });
  if (!ask || !waiting) return '';
  const key = waitingAskKey(waiting);
  const typedAnswer = lastAnswer?.key === key ? lastAnswer.text : null;
  // An answer that waits to be sent counts. One that has arrived has ended the waiting.
  const isAnswered = waiting.live ? typedAnswer !== null : isAnswerUnsent(ask, typedAnswer, messages);
  return isAnswered ? '' : key;
}

/**
 * Expanded state is kept in the chat, so that the answer stays open when the saved reply replaces the live
 * one.
 */
function AnsweredAsk({ ask, answer }: { ask: AskQuestion; answer: AskAnswer | null }) {
  const chat = useChat();
  const key = `ask::${ask.id}`;
  const expanded = chat.disclosures.use(({ blocks }) => blocks[key] ?? false);
  const onExpandedChange = useCallback((open: boolean) => setDisclosed(chat, key, open), [chat, key]);
  return <AskAnsweredRow ask={ask} answer={answer} expanded={expanded} onExpandedChange={onExpandedChange} />;
}

/** The question with which a reply ended. */
export function ReplyAsk({ row }: { row: ChatRow }) {
  const chat = useChat();
  const ask = askQuestionOf(row.tools);
  const openKey = useOpenAskKey(ask ?? undefined, row.id);
  const answer = chat.chatRows.use((rows) => askIndex(displayItems(chat, rows)).answers.get(row.id) ?? null);
  if (!ask) return null;
  return openKey ? <WaitingAskForm ask={ask} askKey={openKey} /> : <AnsweredAsk ask={ask} answer={answer} />;
}

function NoteForGuests() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isGuest = useChat().memberRole.use(isGuestRole);
  return isGuest && <Text style={[cardStyles(colors).line, styles.note]}>{t('chat.ownerAnswers')}</Text>;
}

/** A question that was asked in the middle of a reply, which continued after the answer. */
export function StepAsk({ record, replyId }: { record: AskRecord; replyId: string }) {
  const chat = useChat();
  const { ask, live, written } = record;
  const openKey = useOpenAskKey(live && ask, replyId);
  const lastAnswer = chat.lastAnswer.use((answer) => (answer?.id === ask.id ? answer.text : null));
  const writtenAnswer = chat.chatRows.use((rows) =>
    written ? (askIndex(displayItems(chat, rows)).writtenAnswers.get(ask.id) ?? '') : null,
  );
  if (openKey) return <WaitingAskForm ask={ask} askKey={openKey} />;
  return (
    <>
      <AnsweredAsk ask={ask} answer={live ? lastAnswer : (writtenAnswer ?? record.answer)} />
      {live && <NoteForGuests />}
    </>
  );
}

const styles = StyleSheet.create({ note: { marginTop: space.sm } });
