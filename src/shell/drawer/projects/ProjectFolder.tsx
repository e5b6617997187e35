/*
 * Draws one project as a folder: a row with its name, a button for a new chat and, when open, some
 * of its chats and a link to the project. The open state is kept outside, by project id, and the
 * chats are drawn by the caller's `renderThread`. A closed folder sums up what it hides: its
 * unread messages, and a shimmer if one of its chats is live.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Project } from '@/api/endpoints/work/projects';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type DrawerPlace, placeOfThread } from '../drawerPlaces';
import { drawerStyles } from '../drawerStyles';
import type { ThreadRows } from '../threads/useThreadRows';
import { shownInFolder } from './shownInFolder';
import { setFolderOpen, useFolderOpen } from './useOpenFolders';

/**
 * Both the width of the button and the space kept free at the right of the row, so that the badge
 * and a long name don't lie under the button.
 */
const ADD_WIDTH = 44;
/**
 * One constant, so that a project without chats doesn't get a new array at each render.
 */
const NO_CHATS: readonly ThreadItem[] = [];

/**
 * The project is passed to each action, so one object can serve all folders and needn't change
 * from row to row.
 */
export type ProjectFolderActions = {
  openProject(project: Project): void;
  newChatIn(project: Project): void;
  showMenu(project: Project, anchor: MenuAnchor): void;
};

type ProjectFolderProps = ThreadRows & {
  project: Project;
  chats: readonly ThreadItem[] | undefined;
  /** Number of the project's chats that are pinned outside the folder. */
  pinnedOutside: number;
  /**
   * Leaves the chat being read out of the unread sum, and keeps it in sight in an open folder.
   */
  currentPlace: DrawerPlace | null;
  highlighted: boolean;
  actions: ProjectFolderActions;
};

/**
 * `memo` skips a folder whose props are all the same objects as before, so callers should keep
 * `chats`, `actions` and the row functions stable.
 */
export const ProjectFolder = memo((props: ProjectFolderProps) => {
  const {
    project,
    chats = NO_CHATS,
    pinnedOutside,
    currentPlace,
    highlighted,
    actions,
    renderThread,
    isThreadLive,
  } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const open = useFolderOpen(project.id);

  // A name that is missing or just spaces would leave the row blank, so the general title takes
  // its place.
  const name = project.name?.trim() || t('drawer.projects');
  // With 3 unread in the current chat, 2 in another and no number in a third, the badge shows 2.
  // An open folder shows none, as its rows are visible.
  const unread = open
    ? 0
    : chats.reduce((sum, chat) => sum + (placeOfThread(chat) === currentPlace ? 0 : (chat.unread ?? 0)), 0);
  const label = [drawerStyles.label, { color: colors.text }];
  const dimmed = { color: colors.textDim };
  // No loaded chats doesn't mean no chats. With a `chat_count` of 3 and 1 pinned outside, 2 remain
  // and the note isn't shown; with 1 and 1, none remain and it is. A missing count is taken as 0.
  const isEmpty = chats.length === 0 && (project.chat_count ?? 0) - pinnedOutside <= 0;

  return (
    <View>
      <View style={styles.line}>
        <MenuRow
          accessibilityLabel={unread > 0 ? `${name}, ${t('messages.unreadCount', { count: unread })}` : name}
          accessibilityState={{ expanded: open }}
          onPress={() => setFolderOpen(project.id, !open)}
          onMenu={(anchor) => actions.showMenu(project, anchor)}
          style={({ pressed }) => [
            drawerStyles.row,
            styles.name,
            (pressed || highlighted) && { backgroundColor: colors.surfaceHi },
          ]}
        >
          <View style={drawerStyles.icon}>
            <Ionicons
              name={open ? 'folder-open-outline' : 'folder-outline'}
              size={17}
              color={colors.textDim}
            />
          </View>
          <View style={drawerStyles.grow}>
            {!open && chats.some(isThreadLive) ? (
              <ShimmerText style={label}>{name}</ShimmerText>
            ) : (
              <Text numberOfLines={1} style={label}>
                {name}
              </Text>
            )}
          </View>
          <UnreadBadge count={unread} />
        </MenuRow>
        {/* Beside the row, not inside: screen readers can't reach a button in another button. */}
        <Touchable
          accessibilityLabel={`${name} · ${t('drawer.newChat')}`}
          onPress={() => actions.newChatIn(project)}
          style={styles.add}
        >
          <Ionicons name="add" size={20} color={colors.textDim} />
        </Touchable>
      </View>
      {open && (
        <>
          {shownInFolder(chats, currentPlace).map((chat) => renderThread(chat, { inFolder: true }))}
          {isEmpty && <Text style={[styles.note, dimmed]}>{t('projects.noChats')}</Text>}
          <Touchable onPress={() => actions.openProject(project)} style={styles.open}>
            <Text style={[styles.openLabel, dimmed]}>{t('drawer.openProject')}</Text>
          </Touchable>
        </>
      )}
    </View>
  );
});

/**
 * `add` is placed over the right end of `line`, as high as the row. The indent of 44 puts the note
 * and the link below the project's name, like the chats.
 */
const styles = StyleSheet.create({
  line: { justifyContent: 'center' },
  name: { paddingRight: ADD_WIDTH },
  add: {
    position: 'absolute',
    right: 0,
    top: 0,
    bottom: 0,
    width: ADD_WIDTH,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  note: { fontSize: 14, paddingLeft: 44, paddingVertical: 8 },
  open: { minHeight: 36, justifyContent: 'center', paddingLeft: 44, borderRadius: 8 },
  openLabel: { fontSize: 14 },
});
