import { useChat } from '@/chat/state/ChatContext';
import { showSheet } from '@/chat/state/openSheets';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { useConversationMembership } from '@/sharing/membership/useConversationMembership';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function PeopleButton() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const record = chat.record.use();
  const { guest, count, total } = useConversationMembership(chat.conversationId.use(), {
    access: record ? (record.access ?? null) : undefined,
    me: chat.user,
  });
  if (!guest && count === 0) return null;
  return (
    <Touchable
      rippleBorderless
      hitSlop={12}
      accessibilityLabel={t('chatMembers.membersLabel', { count: total })}
      onPress={() => {
        keyboard.dismiss();
        showSheet(chat, guest ? 'members' : 'add people');
      }}
    >
      <Ionicons name="people-outline" size={18} color={colors.textDim} />
    </Touchable>
  );
}
