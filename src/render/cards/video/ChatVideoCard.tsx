/*
 * Shows a video in the chat as a poster with a play button, plus buttons to save and share it.
 * Facts about the video decide what is drawn: its shape sets the width of the card, its duration
 * becomes a label, and a video that is gone is replaced by a notice. Once the facts are there, the
 * viewer gets the video to preload, and a press opens it through `openMedia`. Saving and sharing
 * run through `useVideoActions`, which also supplies the progress, the share sheet and the signal
 * that the video has expired.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { actionProgressText } from '@/files/downloadProgress';
import { clockTime } from '@/files/sent/sentFiles';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useVideoFacts } from '@/files/video/videoFacts';
import type { ViewerItem } from '@/files/viewerItem';
import { useTranslation } from '@/i18n/translation';
import { useOpenMedia } from '@/render/media/ChatMediaGallery';
import { videoAspect, videoFileName } from '@/render/media/videoMeta';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { useVideoActions } from './useVideoActions';

type ChatVideoCardProps = {
  /** URL on our own server. It has a query string, so that parameters can be appended with "&". */
  source: string;
  name?: string;
  messageId?: string;
};

/**
 * The key makes React build a new `Video` for another source, so an expiry or a running action's
 * state isn't carried over to it.
 */
export const ChatVideoCard = (props: ChatVideoCardProps) => <Video key={props.source} {...props} />;

function Video({ source, name, messageId }: ChatVideoCardProps) {
  const { t } = useTranslation();
  const openMedia = useOpenMedia();
  const viewer = useAttachmentViewer();
  const { gone, meta } = useVideoFacts(source);
  // Set when an action finds the video expired, which can happen after the facts were loaded.
  // Nothing sets it back; the notice stays until the source changes or the card is mounted again.
  const [hasExpired, setExpired] = useState(false);
  const fileName = videoFileName(name);
  const { action, progress, run, shareSheet } = useVideoActions(source, fileName, () => setExpired(true));
  const address = mediaUrl(source);
  // A new object on each render, which is why the effect below depends on `ready` and `fileName`
  // instead; with `item` as a dependency it would preload after every render.
  const item: ViewerItem = {
    uri: address,
    sourceUri: address,
    name: fileName,
    kind: 'video',
    mime: 'video/mp4',
  };
  // `meta` is null as long as no facts are known, so nothing is preloaded before that.
  const ready = meta !== null && !gone;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each video, not for each new token
  useEffect(() => {
    // The viewer takes no null for the duration, so an unknown one is passed as undefined.
    if (ready) viewer.preload({ ...item, duration: meta?.duration ?? undefined });
  }, [ready, fileName]);

  // Has to stay below all the hooks: React needs the same hooks in the same order on each render,
  // also on the one where the video turns out to be gone.
  if (gone || hasExpired) return <ExpiredVideo />;
  const aspect = videoAspect(meta);
  // The aspect is width divided by height: 1080 by 1920 gives 0.5625, so the card is portrait and
  // narrower. A square video gives 1 and counts as landscape.
  const isPortrait = aspect < 1;
  // An unknown duration counts as 0, and then no time label is drawn. Fractions of a second are
  // cut off for the label, so 61.9 is shown as 61 seconds.
  const duration = meta?.duration ?? 0;
  // Empty unless an action is running and has reported progress. While there is a text, it takes
  // the place of the duration label, at the left instead of the right.
  const progressText = action && progress && actionProgressText(t, progress, true);
  return (
    <View style={[styles.frame, isPortrait ? styles.portrait : styles.landscape]}>
      <Touchable
        accessibilityLabel={t('chat.playVideo')}
        onPress={() => openMedia({ src: source, kind: 'video', args: item, messageId })}
        style={[styles.video, { aspectRatio: aspect }]}
      >
        <RetryingImage uri={`${source}&as=poster`} containerStyle={StyleSheet.absoluteFill} />
        <View style={styles.play}>
          <Ionicons name="play" size={26} color="#fff" />
        </View>
        {progressText ? (
          <Text style={[styles.note, styles.left]}>{progressText}</Text>
        ) : (
          duration > 0 && <Text style={[styles.note, styles.right]}>{clockTime(Math.floor(duration))}</Text>
        )}
      </Touchable>
      <View style={styles.actions}>
        <Action
          icon="arrow-down"
          label={t('chat.saveToPhotos')}
          busy={action === 'save'}
          disabled={action !== null}
          onPress={() => void run('save')}
        />
        <Action
          icon="share-outline"
          label={t('chat.shareVideo')}
          busy={action === 'share'}
          disabled={action !== null}
          onPress={() => void run('share')}
        />
      </View>
      {shareSheet}
    </View>
  );
}

/**
 * Always uses the landscape width, because the shape of the video may be unknown by now.
 */
function ExpiredVideo() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <CardFrame style={[styles.frame, styles.landscape]}>
      <View style={look.row}>
        <Ionicons name="time-outline" size={20} color={colors.textDim} />
        <Text style={look.line}>{t('chat.videoExpired')}</Text>
      </View>
    </CardFrame>
  );
}

/**
 * `busy` marks the one button whose action is running, while `disabled` is set on both, so a
 * second action can't be started by a press until the first has ended.
 */
type ActionProps = { icon: IconName; label: string; busy: boolean; disabled: boolean; onPress: () => void };

/**
 * The button has no visible text, so the label and the busy state are given to screen readers.
 * `hitSlop` widens the 32-point circle by 6 on each side, to a 44-point target.
 */
const Action = ({ icon, label, busy, disabled, onPress }: ActionProps) => (
  <Touchable
    hitSlop={6}
    disabled={disabled}
    accessibilityLabel={label}
    accessibilityState={{ busy, disabled }}
    onPress={onPress}
    style={styles.action}
  >
    {busy ? <Spinner color="#fff" /> : <Ionicons name={icon} size={18} color="#fff" />}
  </Touchable>
);

/**
 * Half-transparent black behind the white icons and labels keeps them legible on a bright poster.
 */
const DARK = 'rgba(0,0,0,0.5)';

/**
 * The action buttons and labels are positioned absolutely and take no room of their own: buttons
 * at the top right, labels at the bottom. Each round button has a radius of half its size, such as
 * 27 for 54, and has to change with it.
 */
const styles = StyleSheet.create({
  frame: { marginVertical: space.xs },
  landscape: { width: '100%', maxWidth: 440 },
  portrait: { width: '62%', maxWidth: 280 },
  video: {
    width: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.xl,
    backgroundColor: '#1c1c1e',
    overflow: 'hidden',
  },
  play: {
    width: 54,
    height: 54,
    // Centres the triangle optically, because its left side is heavier.
    paddingLeft: 4,
    borderRadius: 27,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: DARK,
  },
  note: {
    position: 'absolute',
    bottom: space.sm,
    paddingHorizontal: 6,
    borderRadius: 6,
    fontSize: 12,
    lineHeight: 18,
    color: '#fff',
    backgroundColor: DARK,
    overflow: 'hidden',
    fontVariant: ['tabular-nums'],
  },
  left: { left: space.sm },
  right: { right: space.sm },
  actions: { position: 'absolute', top: space.sm, right: space.sm, flexDirection: 'row', gap: space.md },
  action: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: DARK,
  },
});
