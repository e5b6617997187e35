import { useRegeneration } from '@/chat/replies/lastReply';
import { regenerate } from '@/chat/sending/regenerateReply';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { ReplyIcon } from '@/render/steps/reply-actions/ReplyIcon';
import { Spinner } from '@/ui/controls/Spinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ReplyAction } from './ReplyAction';

/** Asks for the last reply once more. One that failed says so, with a button of its own. */
export function RegenerateAction({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const change = useRegeneration(chat, row);
  const regenerating = chat.regenerating.use();
  if (change === 'never' || row.errored) return null;
  return (
    <ReplyAction
      label={t('chat.regenerate')}
      // It keeps its place: another button would move away from under a finger.
      disabled={regenerating || change === 'later'}
      onPress={() => void regenerate(chat, row.id)}
    >
      {regenerating ? <Spinner /> : <ReplyIcon name="retry" color={colors.textDim} />}
    </ReplyAction>
  );
}
