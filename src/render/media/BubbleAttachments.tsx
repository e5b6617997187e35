/*
 * Lays out the attachments of one message in a column: first the pictures and videos as a grid of
 * tiles, then files, then voice notes, and last the transcript. This order holds whatever the
 * order of the blocks. BubbleAttachments sorts the blocks by type and hands the remaining props,
 * such as the conversation's id and the long-press handlers, down to the parts. Tiles open in the
 * chat's gallery, while files open in the attachment viewer and are downloaded ahead of time.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isFromOutside, mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import type {
  AttachmentBlock,
  FileBlock,
  ImageBlock,
  VideoBlock,
  VoiceBlock,
} from '@/api/records/attachmentBlock';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { SentFileCard } from '@/files/sent/SentFileCard';
import { MEDIA_TILE, SentVideoTile } from '@/files/sent/SentVideoTile';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AttachmentImage, TilePicture } from './AttachmentImage';
import { CachedVoiceMessage } from './CachedVoiceMessage';
import { useOpenMedia } from './ChatMediaGallery';
import { attachmentMediaSrc, isLocalAddress } from './mediaIdentity';
import { thumbnailUrl } from './thumbnailUrl';

type BubbleAttachmentsProps = {
  blocks: readonly AttachmentBlock[];
  messageId?: string;
  /**
   * Needed for the server address of a video that has no remote address of its own; see
   * videoSource.
   */
  conversationId?: string;
  /** The message is still being sent. */
  sending?: boolean;
  /** Sent by the user, not by a friend. */
  own?: boolean;
  align?: 'start' | 'end';
  /**
   * Long press on tiles and files. Voice notes use onVoiceLongPress instead.
   */
  onLongPress?: () => void;
  onVoiceLongPress?: () => void;
  /** Transcript of the voice note: "" while it is being made, undefined for none. */
  voiceText?: string;
};

/**
 * Written as a type guard so that the filter below yields a list of pictures and videos without a
 * cast.
 */
const isMedia = (block: AttachmentBlock): block is ImageBlock | VideoBlock =>
  block.type === 'image' || block.type === 'video';

export function BubbleAttachments({ blocks, voiceText, ...message }: BubbleAttachmentsProps) {
  const { colors } = useTheme();
  const media = blocks.filter(isMedia);
  // Anything but "start" aligns to the end, also when no side is given.
  const side = message.align === 'start' ? styles.start : styles.end;
  // Positions serve as keys because names, addresses and paths may repeat or be empty within a
  // message. The transcript is compared with undefined, as an empty string is a valid state that
  // shows the spinner.
  return (
    <View style={[styles.column, side]}>
      {media.length > 0 && <MediaTiles media={media} {...message} />}
      {blocks.map(
        (block, index) =>
          block.type === 'attachment' && <FileCard key={String(index)} file={block} {...message} />,
      )}
      {blocks.map(
        (block, index) =>
          block.type === 'audio' &&
          block.src && <VoiceNote key={String(index)} voice={block} src={block.src} {...message} />,
      )}
      {voiceText !== undefined && (
        <View style={[styles.transcript, { backgroundColor: colors.surfaceAlt }]}>
          {voiceText ? (
            <Text style={[styles.transcriptText, { color: colors.text }]}>{voiceText}</Text>
          ) : (
            <Spinner />
          )}
        </View>
      )}
    </View>
  );
}

/**
 * What the parts receive: the blocks are already split up and the transcript is drawn by
 * BubbleAttachments itself.
 */
type MessageProps = Omit<BubbleAttachmentsProps, 'blocks' | 'voiceText'>;

/**
 * The number of places in the grid, including the tile with the count.
 */
const MAX_TILES = 9;

function MediaTiles({ media, ...message }: MessageProps & { media: readonly (ImageBlock | VideoBlock)[] }) {
  const { t } = useTranslation();
  const [expanded, setExpanded] = useState(false);
  const { sending, messageId, onLongPress } = message;
  // Nine items all fit. From ten on, only eight are shown and the ninth place holds the count, so
  // ten items give "+2" and a "+1" can't occur. Expanding is one-way: nothing sets it back while
  // the grid stays mounted.
  const shown = expanded || media.length <= MAX_TILES ? media : media.slice(0, MAX_TILES - 1);
  // The item right after the shown ones lies behind the count as its background. When everything
  // is shown, this index is past the end and gives undefined, so neither of the two count tiles
  // below is drawn.
  const firstHidden = media[shown.length];
  const hiddenCount = media.length - shown.length;
  // Shared by both kinds of count tile, so that a hidden video and a hidden picture react alike: a
  // press expands the grid instead of opening the item.
  const showAllProps = {
    label: t('chat.moreImagesA11y', { count: hiddenCount }),
    onPress: () => setExpanded(true),
    onLongPress,
  };
  const overlay = (
    <View style={styles.more}>
      <Text style={styles.moreText}>+{hiddenCount}</Text>
    </View>
  );
  return (
    <View style={[styles.tiles, message.align === 'start' ? styles.tilesAtStart : styles.tilesAtEnd]}>
      {shown.map((block, index) =>
        block.type === 'image' ? (
          <AttachmentImage
            key={String(index)}
            img={block}
            sending={sending}
            onLongPress={onLongPress}
            messageId={messageId}
          />
        ) : (
          <VideoTile key={String(index)} video={block} {...message} />
        ),
      )}
      {firstHidden?.type === 'video' && (
        <SentVideoTile
          source={videoSource(firstHidden, message)}
          name={firstHidden.name}
          overlay={overlay}
          {...showAllProps}
        />
      )}
      {firstHidden?.type === 'image' && (
        <Touchable
          accessibilityLabel={showAllProps.label}
          onPress={showAllProps.onPress}
          onLongPress={onLongPress}
          delayLongPress={400}
          style={styles.moreTile}
        >
          <TilePicture address={thumbnailUrl(firstHidden)} />
          {overlay}
        </Touchable>
      )}
    </View>
  );
}

/**
 * Finds the address on the server. A remote address of the block comes first; an address on this
 * device is skipped in favour of the download address built from conversation and sandbox path.
 * The result is "" if either of these is missing, as for a message whose conversation isn't known
 * yet.
 */
function videoSource({ src = '', sandboxPath }: VideoBlock, { conversationId }: MessageProps): string {
  if (src && !isLocalAddress(src)) return mediaUrl(src);
  return conversationId && sandboxPath ? api.sandboxFileUrl(conversationId, sandboxPath) : '';
}

function VideoTile({ video, ...message }: MessageProps & { video: VideoBlock }) {
  const openMedia = useOpenMedia();
  const source = videoSource(video, message);
  const uri = source || video.src;
  // `src` identifies the item for the gallery and `uri` is what gets played, so the two may
  // differ: a sandbox path for the one and a download address for the other.
  const open = () =>
    openMedia({
      src: attachmentMediaSrc(video) || source,
      kind: 'video',
      messageId: message.messageId,
      args: { name: video.name, uri, kind: 'video' },
    });
  return (
    <SentVideoTile
      source={source}
      name={video.name}
      busy={message.sending}
      local={video.local}
      onPress={uri ? open : undefined}
      onLongPress={message.onLongPress}
    />
  );
}

/**
 * A file without an address still gets its card with name and size, but it is neither downloaded
 * ahead nor can it be opened.
 */
function FileCard({ file, own, onLongPress }: MessageProps & { file: FileBlock }) {
  const viewer = useAttachmentViewer();
  const { name, href, size } = file;
  // Only the user's own HTML files open as pages; for files of others, the viewer decides.
  const isOwnPage = own && /\.html?$/i.test(name);
  // Spreading false or undefined adds nothing, so `kind` is absent, not merely empty, for all
  // other files.
  const open = () => viewer.open({ name, uri: href, ...(isOwnPage && { kind: 'html' }) });
  return (
    <>
      {href !== '' && <WarmMediaCache uri={href} name={name} />}
      <SentFileCard name={name} size={size} onPress={href ? open : undefined} onLongPress={onLongPress} />
    </>
  );
}

/** Downloads a file before the user opens it. */
export function WarmMediaCache({ uri, name }: { uri: string; name: string }) {
  // Renders nothing and exists for this effect, which runs again when the address or name changes.
  // A failure is ignored because nobody has asked for the file yet. There is no cleanup, so
  // unmounting doesn't stop a download that has begun.
  useEffect(() => {
    // Files already on this device need no download, and addresses from outside aren't fetched
    // before the user asks for them.
    if (!isLocalAddress(uri) && !isFromOutside(uri))
      cacheRemoteMedia(mediaUrl(uri), name, { background: true }).catch(() => {});
  }, [uri, name]);
  return null;
}

/**
 * The address comes as a prop of its own because the caller has already ruled out a missing one,
 * which the type of the block alone doesn't tell.
 */
function VoiceNote({ voice, src, onVoiceLongPress }: MessageProps & { voice: VoiceBlock; src: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.voice, { backgroundColor: colors.accent }]}>
      <CachedVoiceMessage
        uri={mediaUrl(src)}
        name={voice.name}
        dur={voice.dur}
        onLongPress={onVoiceLongPress}
      />
    </View>
  );
}

/**
 * The count's overlay fills its tile absolutely, and the tile clips it to the rounded corners.
 */
const styles = StyleSheet.create({
  column: { gap: 8 },
  start: { alignItems: 'flex-start' },
  end: { alignItems: 'flex-end' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tilesAtStart: { justifyContent: 'flex-start' },
  tilesAtEnd: { justifyContent: 'flex-end' },
  moreTile: { width: MEDIA_TILE, height: MEDIA_TILE, borderRadius: radius.md, overflow: 'hidden' },
  more: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  moreText: { fontSize: 22, lineHeight: 28, fontWeight: '700', color: '#fff' },
  voice: {
    alignSelf: 'flex-end',
    borderRadius: radius.lg,
    paddingHorizontal: 14,
    paddingVertical: 8,
  },
  transcript: {
    alignSelf: 'flex-end',
    maxWidth: 260,
    borderRadius: radius.md,
    paddingHorizontal: 12,
    paddingVertical: 8,
  },
  transcriptText: { fontSize: 14, lineHeight: 20 },
});
