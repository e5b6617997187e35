import { useChat } from '@/chat/ChatContext';
import { showSheet } from '@/chat/menus/openSheets';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useCanAddPeople } from './peopleRules';
import { useThreadFacts } from './threadFacts';

/** Leads to the people of a chat that has several. Its owner changes them there. */
export function PeopleButton() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const ofOthers = chat.memberRole.use(isGuestRole);
  const canAddPeople = useCanAddPeople();
  const members = useThreadFacts().thread.members?.count ?? 0;
  if (!ofOthers && !(canAddPeople && members > 0)) return null;
  return (
    <Touchable
      rippleBorderless
      hitSlop={12}
      accessibilityLabel={
        ofOthers ? t('chatMembers.title') : t('chatMembers.membersLabel', { count: members + 1 })
      }
      onPress={() => {
        keyboard.dismiss();
        showSheet(chat, ofOthers ? 'members' : 'people');
      }}
    >
      <Ionicons name="people-outline" size={18} color={colors.textDim} />
    </Touchable>
  );
}
