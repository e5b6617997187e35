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
  live,
  unread,
  canPick,
  selecting,
  checked,
  actions,
}: ProjectChatRowProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const look = cardRowStyles(colors);
  const title = canPick
    ? plainWords(chat.title?.trim() ?? '') || t('drawer.newChat')
    : assistantChatTitle(chat.title, t('drawer.assistant'));
  const preview = lastMessageText(chat);
  const time = relTime(timestampMillis(chat.last_at) || 0, i18n.language);
  const press = () => {
    if (!selecting) actions.open(chat);
    else if (canPick) actions.toggle(chat);
  };
  return (
    <MenuRow
      accessibilityRole={selecting ? 'checkbox' : 'button'}
      accessibilityState={selecting ? { checked, disabled: !canPick } : {}}
      onPress={press}
      onLongPress={selecting ? press : undefined}
      onMenu={selecting ? undefined : (anchor) => actions.showMenu(chat, anchor)}
      style={look.card}
    >
      {selecting && <SelectTick checked={checked} disabled={!canPick} />}
      <View style={[look.texts, selecting && !canPick && styles.faded]}>
        <View style={look.line}>
          <View style={styles.title}>
            {live ? (
              <ShimmerText style={look.title}>{title}</ShimmerText>
            ) : (
              <Text numberOfLines={1} style={look.title}>
                {title}
              </Text>
            )}
          </View>
          {live && <ScreenReaderText>{t('drawer.replying')}</ScreenReaderText>}
          {time !== '' && <Text style={look.second}>{time}</Text>}
          {!preview && <UnreadBadge count={unread} />}
        </View>
        {preview !== '' && (
          <View style={look.line}>
            <Text numberOfLines={1} style={[look.second, styles.title]}>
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
