/*
 * Shows the messages of the open room, or an empty state, with load failures, search progress and
 * a button to the newest message laid over them. The room object holds the shared state: Messages
 * puts the list handle into it, reports scrolling, dragging and sizes to it, and reads back which
 * part of the history to show. Jumps end here too, because only after a render is the target row
 * in the list. The contexts around the list give its rows the selection menu and the current
 * search hit.
 */
import { useCallback, useLayoutEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useConnectionStatus } from '@/api/connection/connectionStatus';
import { SearchProgress } from '@/chat/screen/transcript/FocusProgress';
import { ToNewestButton } from '@/chat/screen/transcript/ScrollToBottomButton';
import { useTranslation } from '@/i18n/translation';
import { nextFrame } from '@/lib/nextFrame';
import { SearchHitContext } from '@/render/search-text/searchHitContext';
import { SelectedTextButtons } from '@/render/selectable-text/SelectedTextButtons';
import { MessageTextSelectionContext } from '@/render/selectable-text/textSelectionContext';
import { areFriends, type RoomMessage } from '@/rooms/messages/roomRecords';
import { finishJump } from '@/rooms/open-room/messageJump';
import { clearFocusTarget, load } from '@/rooms/open-room/roomHistory';
import {
  followBottom,
  onDragStart,
  onResize,
  onScroll,
  onScrollSettled,
  showEarlier,
  stopFollowing,
} from '@/rooms/open-room/roomScroll';
import { SHOWN_AT_ONCE, shownMessages } from '@/rooms/open-room/shownMessages';
import { useRoom } from '@/rooms/RoomContext';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { useTapToDismissKeyboard } from '@/ui/keyboard/useTapToDismissKeyboard';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { RowList, type RowListHandle } from '@/ui/list/RowList';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RoomRow } from './RoomRow';
import { useSelectionMenu } from './useSelectionMenu';

/**
 * Both stay outside the components so that each render passes the list the same functions.
 */
const keyOf = ({ id }: RoomMessage) => id;
const renderRow = (message: RoomMessage) => <RoomRow message={message} />;

export function RoomTranscript() {
  const room = useRoom();
  const hasMessages = room.snapshot.use(({ messages }) => messages.length > 0);
  const isAway = room.awayFromBottom.use();
  return (
    <View style={styles.area} {...useTapToDismissKeyboard()}>
      <View style={styles.area}>
        {hasMessages ? <Messages /> : <NoMessages />}
        <LoadFailed />
        <SearchProgress isSearching={room.jumpPages.use() !== null} onStop={() => clearFocusTarget(room)} />
        {hasMessages && isAway && <ToNewestButton onPress={() => followBottom(room)} />}
      </View>
    </View>
  );
}

/** In browsers: the id of the message that contains the selected text. Null if the selection spans several. */
function rowAt({ startContainer, commonAncestorContainer }: Range): string | null {
  // A selection usually starts in a text node, which has no closest method, so the search begins
  // at its parent element.
  const text = startContainer.parentElement?.closest('[data-row]');
  // If a selection starts in row a and ends in row b, their common ancestor lies outside row a, so
  // the result is null.
  return text?.contains(commonAncestorContainer) ? text.getAttribute('data-row') : null;
}

function Messages() {
  const room = useRoom();
  const column = useColumn(READING_WIDTH);
  const allMessages = room.snapshot.use((snapshot) => snapshot.messages);
  const firstShownId = room.firstShownId.use();
  const messages = useMemo(() => shownMessages(allMessages, firstShownId), [allMessages, firstShownId]);
  // Earlier messages can be on the server or already loaded but held back. With 120 loaded and 50
  // shown, the button appears even when has_more is false.
  const hasEarlier =
    room.snapshot.use(({ has_more }) => has_more === true) || messages.length < allMessages.length;
  // Starts at false on each mount. A room that becomes empty and fills again mounts a new list,
  // which is hidden again until it is placed.
  const [isPlaced, setPlaced] = useState(false);
  const target = room.focusTarget.use();
  const hit = room.flashedMessage.use();
  // React calls a changed ref callback with null and then with the handle again. Keeping one
  // function per room avoids that on each render. On unmount the null clears room.list, so code
  // that scrolls must allow for a missing list.
  const setList = useCallback(
    (list: RowListHandle | null) => {
      room.list = list;
    },
    [room],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new message may be the one to jump to
  useLayoutEffect(() => finishJump(room), [room, messages, target]);
  // A jump without a query passes no search hit to the rows; the bubble marks such a target with
  // its background instead.
  return (
    <MessageTextSelectionContext value={useSelectionMenu(room)}>
      <SearchHitContext value={hit?.query ? hit : null}>
        <View style={[styles.area, !isPlaced && styles.unplaced]}>
          <RowList
            ref={setList}
            rows={messages}
            keyOf={keyOf}
            renderRow={renderRow}
            initialRows={Math.min(messages.length, SHOWN_AT_ONCE)}
            column={column}
            header={hasEarlier && <EarlierMessages />}
            onScroll={(metrics) => onScroll(room, metrics)}
            onDragStart={() => onDragStart(room)}
            onScrollSettled={(metrics) => onScrollSettled(room, metrics)}
            onViewportHeight={(viewport) => onResize(room, { viewport })}
            onContentHeight={(content) => {
              // The height goes to the room before the frame is requested, so the scrolling it
              // causes starts while the list is still hidden.
              onResize(room, { content });
              // The list starts at the top and then scrolls to the end. It stays hidden until it has arrived
              // there.
              if (!isPlaced) nextFrame(() => setPlaced(true));
            }}
          />
        </View>
      </SearchHitContext>
      <SelectedTextButtons rowAt={rowAt} />
    </MessageTextSelectionContext>
  );
}

function EarlierMessages() {
  const room = useRoom();
  const { t } = useTranslation();
  return (
    // Keyboards reach the button without dragging the list, which would return to its end.
    <View onFocus={() => stopFollowing(room)}>
      <PillButton
        small
        label={t('roomChat.loadEarlier')}
        loading={room.loadingOlder.use()}
        onPress={() => showEarlier(room)}
        style={styles.earlier}
      />
    </View>
  );
}

function NoMessages() {
  const room = useRoom();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  // An empty room is described as empty only when loading has ended without a failure and the two
  // are friends. After a failure this area stays blank, because LoadFailed explains it.
  const isLoading = room.loading.use();
  const hasFailed = room.loadFailure.use() !== null;
  const canSend = room.snapshot.use(areFriends);
  return (
    <View style={styles.empty}>
      {isLoading ? (
        <LateSpinner after={300} />
      ) : (
        !hasFailed &&
        canSend && <Text style={[font.label, { color: colors.textDim }]}>{t('roomChat.empty')}</Text>
      )}
    </View>
  );
}

function LoadFailed() {
  const room = useRoom();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const failure = room.loadFailure.use();
  const connection = useConnectionStatus();
  // A temporary failure while offline stays silent over ten loaded messages but shows in an empty
  // room. Online, it shows in both.
  const isBlank = room.snapshot.use(({ messages }) => messages.length === 0);
  // When offline, the app already shows a notice, and it loads the room later. Only an empty room needs its
  // own explanation.
  if (!failure || (connection !== 'online' && !isBlank)) return null;
  // Only a temporary failure offers a retry. A room that is gone says so and has no button, since
  // loading it again would not help.
  return (
    <View style={[styles.failed, { backgroundColor: colors.surfaceHi, borderColor: colors.border }]}>
      <Text style={[font.label, styles.reason, { color: colors.text }]}>
        {t(failure === 'gone' ? 'errors.notFound' : 'common.loadFailed')}
      </Text>
      {failure === 'temporary' && (
        <PillButton small quiet label={t('common.retry')} onPress={() => void load(room)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  unplaced: { opacity: 0 },
  earlier: { alignSelf: 'center' },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl },
  failed: {
    position: 'absolute',
    top: space.sm,
    alignSelf: 'center',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingLeft: space.lg,
    paddingRight: space.xs,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
  },
  reason: { flexShrink: 1, paddingRight: space.sm },
});
