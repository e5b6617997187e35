/*
 * Shows one attachment of a shared chat, either as a picture that loads in place or as a card with
 * the file's name. A picture needs request headers, which the viewer's view gives only while its
 * status is 'shown'. When an image fails to load, the headers are renewed first and the picture is
 * then mounted again under a new key. Once the retries are used up, the card takes its place. Both
 * forms open the file through the same chat object and read its openingId to show that they are
 * busy.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fileExtOf, fileKindGlyph, fileTitle } from '@/files/cards/fileCardNames';
import { shownFileName } from '@/files/shownFileName';
import { useCopy } from '@/i18n/useCopy';
import { CardFrame } from '@/render/cards/CardFrame';
import { OpenRow } from '@/render/cards/OpenRow';
import { WorkTile } from '@/render/cards/WorkTile';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import type { IconName } from '@/ui/icons/Ionicons';
import { useImageRetry } from '@/ui/images/useImageRetry';
import { useContentWidth } from '@/ui/layout/contentColumn';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { SharedChat } from './sharedChat';
import { isPicture, type SharedAttachment } from './sharedChatText';
import { SHARED_ITEM_COPY } from './sharedItemCopy';

/** A picture that fails twice is shown as a file card, which can still be opened. */
const RETRY_MS = [2000];

type AttachmentProps = { attachment: SharedAttachment; chat: SharedChat };

export function SharedAttachmentView(props: AttachmentProps) {
  const { viewer } = props.chat;
  const { attempt, gaveUp, noteFailure, tryAgain } = useImageRetry(RETRY_MS);
  // Null in any other status than 'shown', so a picture turns into a file card as soon as the
  // share is refused.
  const headers = viewer.view.use((view) => (view.status === 'shown' ? view.headers : null));
  // An image error doesn't tell its cause, so new headers are requested first. Only if that gives
  // nothing is the failure handed to the retry hook.
  const reloadPicture = async () => ((await viewer.renewHeaders()) ? tryAgain() : noteFailure());
  // The key matters: Picture keeps the headers of its first render, so only mounting it again
  // makes it use the renewed ones.
  return headers && isPicture(props.attachment) && !gaveUp ? (
    <Picture key={attempt} {...props} headers={headers} onError={() => void reloadPicture()} />
  ) : (
    <FileCard {...props} />
  );
}

/**
 * openingId holds one id at a time, so only the attachment with that id is shown as busy.
 */
const useIsOpening = ({ attachment, chat }: AttachmentProps) =>
  chat.openingId.use((id) => id === attachment.id);

/**
 * Upper limit only. In a content column of 320 the picture is 320 - 64 = 256 wide; from 344 on it
 * stays at 280.
 */
const MAX_WIDTH = 280;
/** Until the picture is loaded. */
const INITIAL_RATIO = 4 / 3;
/** Width by height. Pictures outside of these limits are cropped. */
const [NARROWEST, WIDEST] = [0.5, 2.4];

type PictureProps = AttachmentProps & { headers: Readonly<Record<string, string>>; onError: () => void };

function Picture({ headers, onError, ...props }: PictureProps) {
  const { attachment, chat } = props;
  const { colors } = useTheme();
  const width = Math.min(MAX_WIDTH, useContentWidth() - 64);
  // The height follows from this: at a width of 280 the box is 280 / (4 / 3) = 210 high, until
  // onLoad knows the real size.
  const [ratio, setRatio] = useState(INITIAL_RATIO);
  const isOpening = useIsOpening(props);
  // Only the first headers are used: a new access token must not load the picture again.
  const [source] = useState(() => ({ uri: chat.addressOf(attachment), headers: { ...headers } }));
  return (
    <Touchable
      accessibilityLabel={shownFileName(attachment.name) || 'file'}
      accessibilityState={{ busy: isOpening }}
      onPress={() => void chat.open(attachment)}
      style={[
        styles.picture,
        { width, height: Math.round(width / ratio), backgroundColor: colors.surfaceAlt },
      ]}
    >
      <Image
        source={source}
        // A picture on disk could be opened later without the password.
        cachePolicy="memory"
        accessible={false}
        accessibilityLabel=""
        contentFit="cover"
        style={StyleSheet.absoluteFill}
        onLoad={({ source: image }) => {
          // A size of zero is skipped, because dividing by it would leave no usable height. An
          // image of 4000 by 1000 has the ratio 4, which is cut to 2.4, so a width of 280 gives a
          // height of 117.
          if (image.width > 0 && image.height > 0)
            setRatio(Math.min(WIDEST, Math.max(NARROWEST, image.width / image.height)));
        }}
        onError={onError}
      />
      {isOpening && (
        <View style={styles.veil}>
          <Spinner color="#fff" />
        </View>
      )}
    </Touchable>
  );
}

/**
 * The first matching start wins. The slash belongs to it, so only the whole main type matches.
 */
const TYPE_GLYPHS: readonly (readonly [string, IconName])[] = [
  ['image/', 'image-outline'],
  ['video/', 'videocam-outline'],
  ['audio/', 'musical-notes-outline'],
];

function FileCard(props: AttachmentProps) {
  const { attachment, chat } = props;
  const copy = useCopy(SHARED_ITEM_COPY);
  const isOpening = useIsOpening(props);
  const name = shownFileName(attachment.name) || 'file';
  const ext = fileExtOf(name);
  // Lower case, because the starts in TYPE_GLYPHS are. Without a type this is "", which matches
  // none of them, so the extension decides.
  const type = attachment.mime_type?.toLowerCase() ?? '';
  // "video/mp4" gets the video glyph whatever the file is called; "application/pdf" matches no
  // entry and falls back to the glyph for its extension.
  const glyph = TYPE_GLYPHS.find(([start]) => type.startsWith(start))?.[1] ?? fileKindGlyph(ext);
  return (
    <CardFrame onPress={() => void chat.open(attachment)} style={styles.card}>
      <OpenRow
        label={copy.open}
        opening={isOpening}
        leading={<WorkTile icon={null} glyph={glyph} />}
        title={fileTitle(name, ext)}
        line={ext.toUpperCase()}
      />
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  picture: { maxWidth: '100%', borderRadius: radius.md, overflow: 'hidden' },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  card: { width: 300, maxWidth: '100%' },
});
