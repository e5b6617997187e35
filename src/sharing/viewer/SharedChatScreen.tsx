/*
 * Shows a shared chat as a read-only, scrolling transcript with a title row on top. The token from
 * the link goes to useShareViewer, whose result is used both by the page around the content and by
 * one chat object. That chat object is created once and then handed down to the messages, and to
 * videos through a context. It reaches the file viewer and the toast through a ref that is
 * refreshed on each render.
 */
import { useCallback, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { SharedConversation } from '@/api/endpoints/people/sharing';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { VideoSourceContext } from '@/render/media/VideoSourceContext';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { RowGap } from '@/ui/list/RowGap';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { renderTextScroll } from '@/ui/text/TextScroll';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { fmtShare, sharePanelT, shareViewerT } from '../texts/shareTexts';
import { formatShareTime } from '../texts/shareWording';
import { SharedLink, type SharedLinkProps } from './SharedLink';
import { SharedMessageView } from './SharedMessageView';
import { SharePage } from './SharePage';
import { createSharedChat, type SharedChat, sharedChatRequests } from './sharedChat';
import type { SharedMessage } from './sharedChatText';
import { SHARED_ITEM_COPY } from './sharedItemCopy';
import { useShareViewer } from './useShareViewer';

export const SharedChatScreen = () => <SharedLink content={SharedChatContent} />;

/**
 * SharedLink mounts this again for another user or token, so the chat kept in state below belongs
 * to one token for its whole life.
 */
function SharedChatContent({ token, titleFromLink, signedIn }: SharedLinkProps) {
  const copy = useCopy(SHARED_ITEM_COPY);
  const { open: showFile } = useAttachmentViewer();
  const { kindChat } = shareViewerT(useUiLanguage());
  const toast = useToast();
  const share = useShareViewer({ kind: 'chat', token }, sharedChatRequests);
  // A new object on each render, as the copy can change with the language.
  const surroundings = { showFile, showFailure: () => toast.show(copy.failed, 'error') };
  const latestSurroundings = useRef(surroundings);
  latestSurroundings.current = surroundings;
  // The initializer runs only on mount. The chat therefore gets a function that reads the ref when
  // it is called; passing the object itself would tie it to the first render's toast text and file
  // viewer.
  const [chat] = useState(() => createSharedChat(share, () => latestSurroundings.current));
  // Null stands for an item that isn't loaded yet. A title of spaces only is trimmed to "" and
  // falls through to the title from the link, then to the general word for a chat.
  const titleOf = (item: SharedConversation | null) => item?.title?.trim() || titleFromLink || kindChat;
  return (
    <SharePage share={share} signedIn={signedIn} titleOf={titleOf} divider>
      {(item) => (
        <VideoSourceContext value={chat.videoSourceOf}>
          <Transcript chat={chat} item={item} title={titleOf(item)} />
        </VideoSourceContext>
      )}
    </SharePage>
  );
}

/**
 * A null message marks the title row.
 */
type Row = { key: string; message: SharedMessage | null };

/**
 * The title row counts too, so the first render has up to 11 messages.
 */
const FIRST_ROWS = 12;
const keyOf = ({ key }: Row) => key;

type TranscriptProps = { chat: SharedChat; item: SharedConversation; title: string };

function Transcript({ chat, item, title }: TranscriptProps) {
  const { bottom } = useSafeAreaInsets();
  const column = useColumn(READING_WIDTH);
  // The title is a row of the list, so it scrolls away with the messages. A message without an id
  // takes its position as key, such as "0" for the first one.
  const rows = useMemo(
    (): Row[] => [
      { key: 'title', message: null },
      ...(item.messages ?? []).map((message, index) => ({ key: message.id ?? String(index), message })),
    ],
    [item],
  );
  // Only `message` is taken out of the list's row, so `item` in the body is still the whole
  // conversation. The stable callback spares the list from drawing its rows again without need.
  const renderRow = useCallback(
    ({ item: { message } }: { item: Row }) =>
      message ? <SharedMessageView message={message} chat={chat} /> : <Intro item={item} title={title} />,
    [chat, item, title],
  );
  // A window of 7 keeps about three screens of rows mounted above and below the visible one. The
  // bottom padding adds the safe area: an inset of 34 gives 74.
  return (
    <FlatList
      renderScrollComponent={renderTextScroll}
      data={rows}
      keyExtractor={keyOf}
      renderItem={renderRow}
      ItemSeparatorComponent={RowGap}
      initialNumToRender={FIRST_ROWS}
      windowSize={7}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.content, column, { paddingBottom: 40 + bottom }]}
    />
  );
}

function Intro({ item, title }: { item: SharedConversation; title: string }) {
  const { t, i18n } = useTranslation();
  const { colors, font } = useTheme();
  const time = formatShareTime(item.snapshot_at || item.created_at, i18n.language);
  // One imported message is enough to label the whole chat as imported.
  const isImported = item.messages?.some((message) => message.imported_history);
  // If there is no time text, the second entry is falsy and is filtered out below, so no dot is
  // left at the end.
  const facts = [
    isImported ? t('settings.storageKindImportedChat') : shareViewerT(i18n.language).kindChat,
    time && fmtShare(sharePanelT(i18n.language).asOf, { time }),
  ];
  return (
    <View style={styles.intro}>
      <Text accessibilityRole="header" numberOfLines={4} style={[styles.title, { color: colors.text }]}>
        {title}
      </Text>
      <Text style={[font.label, { color: colors.textDim }]}>{facts.filter(Boolean).join(' · ')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: space.lg, paddingTop: space.lg },
  intro: { gap: 4, paddingBottom: 8 },
  title: { fontSize: 24, lineHeight: 32, fontWeight: '600' },
});
