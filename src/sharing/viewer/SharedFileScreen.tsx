/*
 * Shows a shared file or folder: a large glyph, the title, a line of facts, and then either
 * buttons or the folder's contents. The share from useShareViewer feeds both the page and one file
 * object, which holds the state of opening and saving. That object is created once and asks for
 * the current texts, language and file viewer through a ref. Files get the buttons that drive it;
 * folders only get a list of names.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { SharedFileInfo } from '@/api/endpoints/people/sharing';
import { fileExtOf, fileKindGlyph, fileTitle } from '@/files/cards/fileCardNames';
import { shownFileName } from '@/files/shownFileName';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { countedText } from '@/i18n/countedText';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { joinWithDots } from '@/lib/joinWithDots';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileGlyph } from '@/work/library/FileArt';
import { shareViewerT } from '../texts/shareTexts';
import { SharedLink, type SharedLinkProps } from './SharedLink';
import { SharePage } from './SharePage';
import { createSharedFile, isFolder, type SharedFile, sharedFileRequests } from './sharedFileActions';
import { SHARED_ITEM_COPY } from './sharedItemCopy';
import { useShareViewer } from './useShareViewer';

export const SharedFileScreen = () => <SharedLink content={SharedFileContent} />;

function SharedFileContent({ token, titleFromLink, signedIn }: SharedLinkProps) {
  const language = useUiLanguage();
  const copy = useCopy(SHARED_ITEM_COPY);
  const toast = useToast();
  const { open: showFile } = useAttachmentViewer();
  const share = useShareViewer({ kind: 'file', token }, sharedFileRequests);
  // Built anew on each render, so that a changed language reaches the file object, although that
  // is created only once.
  const surroundings = { copy, language, showFile, showFailure: toast.error };
  const latestSurroundings = useRef(surroundings);
  latestSurroundings.current = surroundings;
  // The function must read the ref at the time of the call. The object from the first render would
  // keep its old language and copy.
  const [file] = useState(() => createSharedFile(share, () => latestSurroundings.current));

  // Also called with null, before the item is loaded; the title from the link is then treated as a
  // file name. A folder keeps its full name, because a dot in it, as in "site.v2", doesn't start
  // an extension.
  const titleOf = (item: SharedFileInfo | null) => {
    const name = shownFileName(item?.name || titleFromLink);
    const title = item && isFolder(item) ? name : fileTitle(name, fileExtOf(name));
    return title || shareViewerT(language).kindFile;
  };
  return (
    <SharePage share={share} signedIn={signedIn} titleOf={titleOf}>
      {(item) => <FileDetails file={file} item={item} title={titleOf(item)} />}
    </SharePage>
  );
}

type FileDetailsProps = { file: SharedFile; item: SharedFileInfo; title: string };

function FileDetails({ file, item, title }: FileDetailsProps) {
  const { colors, font } = useTheme();
  const { kindFile } = shareViewerT(useUiLanguage());
  const { bottom } = useSafeAreaInsets();
  const column = useColumn(READING_WIDTH);
  const copy = useCopy(SHARED_ITEM_COPY);
  const showsFolder = isFolder(item);
  // A folder has no extension, so its glyph gets an empty label and the folder icon. A file with
  // an extension gets the label without an icon, and one without either gets the plain document
  // icon.
  const ext = showsFolder ? '' : fileExtOf(item.name ?? '');
  // Checked by type and not by truth, so an empty folder still shows its count of 0. Without a
  // count this is false.
  const count = typeof item.count === 'number' && countedText(copy.items, item.count);
  const facts = showsFolder ? [copy.folder, count] : [kindFile, ext.toUpperCase()];
  // The file object stays the same while the screen is mounted, so later renders don't call this
  // again. It is called for folders too.
  useEffect(() => file.openOnFirstShow(), [file]);
  // The glyph is hidden from screen readers, since the title and the facts below say the same in
  // words. Its label is cut to five characters: a longer extension appears in full only in the
  // facts.
  return (
    <ScrollView tabIndex={0} contentContainerStyle={[styles.page, column, { paddingBottom: 32 + bottom }]}>
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.paper}>
        <FileGlyph
          large
          label={ext.toUpperCase().slice(0, 5)}
          icon={showsFolder ? 'folder-outline' : ext ? undefined : 'document-outline'}
        />
      </View>
      <View style={styles.head}>
        <Text accessibilityRole="header" numberOfLines={3} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        <Text style={[font.label, { color: colors.textDim }]}>{joinWithDots(...facts)}</Text>
      </View>
      {showsFolder ? <FolderItems items={item.items ?? []} /> : <FileButtons file={file} />}
    </ScrollView>
  );
}

function FileButtons({ file }: { file: SharedFile }) {
  const copy = useCopy(SHARED_ITEM_COPY);
  // `running` names the one action in progress, or is null. Both buttons are disabled while it is
  // set, so opening and saving can't be started side by side from here.
  const { running, progress, error } = file.state.use();
  // A progress of 0.426 is shown as " · 43%". While it is still 0 or missing the text is empty,
  // and the open button shows its loading state instead; it never shows both.
  const percent = running === 'open' && progress ? ` · ${Math.round(progress * 100)}%` : '';
  return (
    <View style={styles.buttons}>
      <AccountButton
        label={copy.open + percent}
        onPress={() => void file.open()}
        loading={running === 'open' && !percent}
        disabled={running !== null}
      />
      <AccountButton
        secondary
        icon="share-outline"
        label={copy.save}
        onPress={() => void file.save()}
        loading={running === 'save'}
        disabled={running !== null}
      />
      <ErrorLine text={error} />
    </View>
  );
}

/**
 * The rows have no press handler: the contents of a folder are listed here, not opened.
 */
function FolderItems({ items }: { items: NonNullable<SharedFileInfo['items']> }) {
  const { ui, colors, font } = useTheme();
  // Without this, an empty folder would show a card with nothing in it.
  if (!items.length) return null;
  // The line is drawn above each row but the first, so three items have two lines between them and
  // none at the edges of the card.
  return (
    <View role="list" style={[ui.card, styles.list]}>
      {items.map(({ name, type }, index) => (
        <View
          // Two files can have the same name, so the position is the key.
          // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
          key={index}
          role="listitem"
          style={[styles.row, index > 0 && [styles.line, { borderTopColor: colors.border }]]}
        >
          <Ionicons
            name={type === 'folder' ? 'folder-outline' : fileKindGlyph(fileExtOf(name ?? ''))}
            size={20}
            color={colors.textDim}
          />
          <Text numberOfLines={1} style={[font.body, styles.name]}>
            {shownFileName(name)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: space.xl, paddingTop: 40, paddingHorizontal: space.lg },
  paper: { width: 90, height: 90 },
  head: { alignSelf: 'stretch', alignItems: 'center', gap: 4 },
  title: { fontSize: 20, lineHeight: 28, fontWeight: '600', textAlign: 'center' },
  buttons: { width: '100%', maxWidth: 360, gap: space.md },
  list: { alignSelf: 'stretch', padding: 0 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
  },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  name: { flex: 1 },
});
