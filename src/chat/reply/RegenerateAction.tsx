/*
 * Shows a button below a reply that starts its regeneration, and a spinner in its place while the
 * chat's regenerating flag is set. The flag also disables the button, so a second press can't
 * start another run meanwhile.
 */
import { useChat } from '@/chat/ChatContext';
import { ReplyAction } from '@/chat/rows/reply/ReplyAction';
import { blocksActions } from '@/chat/rows/reply/replyProblems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { ReplyIcon } from '@/render/steps/reply-actions/ReplyIcon';
import { Spinner } from '@/ui/controls/Spinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useMayChangeTurn } from './lastReply';
import { regenerate } from './regenerateReply';

/** Asks for the last reply once more. */
export function RegenerateAction({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const mayChange = useMayChangeTurn(chat, row);
  const regenerating = chat.regenerating.use();
  const { steers, metadata } = row;
  // An empty list of steers counts as none. The same three conditions stand, negated, in
  // answersOneMessage in lastReply.ts, so a change here belongs there too.
  const isOfItsOwn = Boolean(steers?.length || metadata?.scheduled_task || metadata?.voice);
  if (!mayChange || isOfItsOwn || blocksActions(row)) return null;
  return (
    <ReplyAction
      label={t('chat.regenerate')}
      disabled={regenerating}
      onPress={() => void regenerate(chat, row.id)}
    >
      {regenerating ? <Spinner /> : <ReplyIcon name="retry" color={colors.textDim} />}
    </ReplyAction>
  );
}
