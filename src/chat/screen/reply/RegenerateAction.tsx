import { useWhenRegenerable } from '@/chat/replies/lastReply';
import { regenerate } from '@/chat/sending/regenerateReply';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { ReplyIcon } from '@/render/steps/reply-actions/ReplyIcon';
import { Spinner } from '@/ui/controls/Spinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ReplyAction } from './ReplyAction';

export function RegenerateAction({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const availability = useWhenRegenerable(chat, row);
  const regenerating = chat.regenerating.use();
  if (availability === 'never' || row.errored) return null;
  return (
    <ReplyAction
      label={t('chat.regenerate')}
      // Disabled instead of hidden, so that the buttons beside it don't move.
      disabled={regenerating || availability === 'later'}
      onPress={() => void regenerate(chat, row.id)}
    >
      {regenerating ? <Spinner /> : <ReplyIcon name="retry" color={colors.textDim} />}
    </ReplyAction>
  );
}
