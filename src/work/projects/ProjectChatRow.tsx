import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ProjectChat } from '@/api/endpoints/work/projects';
import { assistantChatTitle } from '@/chat/requests/chatTitles';
import { relTime } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { timestampMillis } from '@/lib/timestamps';
import { plainWords } from '@/render/plain-text/plainWords';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { lastMessageText, type ProjectChatState } from './projectChatRows';

type ProjectChatActions = {
  open(chat: ProjectChat): void;
  toggle(chat: ProjectChat): void;
  showMenu(chat: ProjectChat, anchor: MenuAnchor): void;
};

type ProjectChatRowProps = ProjectChatState & {
  selecting: boolean;
  checked: boolean;
  actions: ProjectChatActions;
};

export const ProjectChatRow = memo(function ProjectChatRow({
  chat,
  isReplying,
  unread,
  isAssistant,
  selecting,
  checked,
  actions,
}: ProjectChatRowProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const rowStyles = cardRowStyles(colors);
  const canSelect = !isAssistant;
  const title = isAssistant
    ? assistantChatTitle(chat.title, t('drawer.assistant'))
    : plainWords(chat.title?.trim() ?? '') || t('drawer.newChat');
  const preview = lastMessageText(chat);
  const time = relTime(timestampMillis(chat.last_at) || 0, i18n.language);
  const press = () => {
    if (!selecting) actions.open(chat);
    else if (canSelect) actions.toggle(chat);
  };
  return (
    <MenuRow
      accessibilityRole={selecting ? 'checkbox' : 'button'}
      accessibilityState={selecting ? { checked, disabled: !canSelect } : {}}
      onPress={press}
      onLongPress={selecting ? press : undefined}
      onMenu={selecting ? undefined : (anchor) => actions.showMenu(chat, anchor)}
      style={rowStyles.card}
    >
      {selecting && <SelectTick checked={checked} disabled={!canSelect} />}
      <View style={[rowStyles.texts, selecting && !canSelect && styles.faded]}>
        <View style={rowStyles.line}>
          <View style={styles.title}>
            {isReplying ? (
              <ShimmerText style={rowStyles.title}>{title}</ShimmerText>
            ) : (
              <Text numberOfLines={1} style={rowStyles.title}>
                {title}
              </Text>
            )}
          </View>
          {isReplying && <ScreenReaderText>{t('drawer.replying')}</ScreenReaderText>}
          {time !== '' && <Text style={rowStyles.second}>{time}</Text>}
          {!preview && <UnreadBadge count={unread} />}
        </View>
        {preview !== '' && (
          <View style={rowStyles.line}>
            <Text numberOfLines={1} style={[rowStyles.second, styles.title]}>
              {preview}
            </Text>
            <UnreadBadge count={unread} />
          </View>
        )}
      </View>
    </MenuRow>
  );
});

const styles = StyleSheet.create({ title: { flex: 1, minWidth: 0 }, faded: { opacity: 0.45 } });
