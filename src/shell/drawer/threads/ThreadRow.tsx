import { type ComponentProps, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { threadTitle } from '@/chat/requests/chatTitles';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { useTranslation } from '@/i18n/translation';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { drawerStyles } from '../drawerStyles';
import { ThreadMark } from './ThreadMark';
import { isOfFriend, spokenDetails } from './threadRowFacts';

/** "disabled": the chat can't be selected. */
export type RowCheckbox = 'checked' | 'unchecked' | 'disabled';

export type ThreadRowActions = {
  open(thread: ThreadItem): void;
  toggle(thread: ThreadItem): void;
  showMenu(thread: ThreadItem, anchor: MenuAnchor): void;
};

type ThreadRowProps = {
  thread: ThreadItem;
  userId: string;
  active: boolean;
  live: boolean;
  /** The first message that waits to be sent. */
  unsentText: string | undefined;
  menuOpen: boolean;
  inFolder?: boolean;
  projectName?: string;
  /** Shown in selection mode. */
  checkbox?: RowCheckbox;
  actions: ThreadRowActions;
};

export const ThreadRow = memo(function ThreadRow(props: ThreadRowProps) {
  const {
    thread,
    active,
    live,
    unsentText,
    menuOpen,
    inFolder = false,
    projectName,
    checkbox,
    actions,
  } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();

  const press = () => {
    if (checkbox) actions.toggle(thread);
    else actions.open(thread);
  };
  const title = threadTitle(thread, t, unsentText);
  const label = [drawerStyles.label, { color: colors.text }];

  return (
    <MenuRow
      accessibilityRole={checkbox ? 'checkbox' : 'button'}
      accessibilityState={
        checkbox
          ? { checked: checkbox === 'checked', disabled: checkbox === 'disabled' }
          : { selected: active }
      }
      disabled={checkbox === 'disabled'}
      onPress={press}
      onLongPress={checkbox && press}
      onMenu={checkbox || thread.official ? undefined : (anchor) => actions.showMenu(thread, anchor)}
      style={({ pressed }) => [
        drawerStyles.row,
        inFolder && drawerStyles.inFolder,
        (pressed || menuOpen || (active && !checkbox)) && { backgroundColor: colors.surfaceHi },
        checkbox === 'disabled' && styles.faded,
      ]}
    >
      {checkbox ? (
        <SelectTick checked={checkbox === 'checked'} disabled={checkbox === 'disabled'} />
      ) : (
        !inFolder && <ThreadMark thread={thread} />
      )}
      <View style={drawerStyles.grow}>
        {live ? (
          <ShimmerText style={label}>{title}</ShimmerText>
        ) : (
          <Text numberOfLines={1} style={label}>
            {title}
          </Text>
        )}
      </View>
      {unsentText !== undefined && !active ? (
        <RowNote icon="time-outline">{t('drawer.notSent')}</RowNote>
      ) : (
        !!projectName && <RowNote icon="folder-outline">{projectName}</RowNote>
      )}
      {isOfFriend(thread) && <Ionicons name="person-outline" size={16} color={colors.textDim} />}
      <ScreenReaderText>{spokenDetails(thread, props, t)}</ScreenReaderText>
      <UnreadBadge count={active && thread.kind !== 'room' ? 0 : (thread.unread ?? 0)} />
    </MenuRow>
  );
});

type RowNoteProps = { icon: ComponentProps<typeof Ionicons>['name']; children: string };

export function RowNote({ icon, children }: RowNoteProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.note}>
      <Ionicons name={icon} size={12} color={colors.textDim} />
      <Text numberOfLines={1} style={[styles.noteText, { color: colors.textDim }]}>
        {children}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  faded: { opacity: 0.45 },
  note: { maxWidth: '40%', flexDirection: 'row', alignItems: 'center', gap: 4 },
  noteText: { flexShrink: 1, fontSize: 12 },
});
