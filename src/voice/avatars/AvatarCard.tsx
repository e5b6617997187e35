/*
 * Draws one tile of an avatar grid: a picture in a frame, the name, one line of status or
 * description, and a menu button laid over the tile. It keeps no state of its own; the look
 * follows from the avatar and `inUse`, and presses go straight to the callbacks. The frame is
 * exported separately so that tiles without an avatar get the same proportions. The frame's height
 * and the menu button's position both come from `pictureHeight`, so they must keep using the same
 * width.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { videoAvatarImageUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { MenuRow } from '@/ui/menu/MenuRow';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useLargeTextLayout } from '@/ui/theme/useFontFactor';
import { statusText } from './avatarRules';
import { isBeingMade, type VideoAvatar } from './videoAvatars';
import { VIDEO_COPY } from './videoCopy';

/**
 * `subtitle` is a fallback: it is shown when the avatar has neither a status text nor a notice.
 */
type AvatarCardProps = {
  avatar: VideoAvatar;
  width: number;
  inUse: boolean;
  subtitle: string;
  onPress: () => void;
  /** `anchor` is null if a screen reader opens the menu. */
  onMenu: (anchor: MenuAnchor | null) => void;
};

/** Avatars are upright pictures, 3:4. */
const pictureHeight = (width: number) => (width * 4) / 3;

export function AvatarCard({ avatar, width, inUse, subtitle, onPress, onMenu }: AvatarCardProps) {
  const { colors } = useTheme();
  const copy = useCopy(VIDEO_COPY);
  const name = avatar.name ?? '';
  // Large text needs a second line for the subtitle, which would otherwise be cut off early.
  const subtitleLines = useLargeTextLayout() ? 2 : 1;
  // This is also true for a finished avatar that is getting a new background, so its picture is
  // veiled again during that time.
  const isMaking = isBeingMade(avatar);
  const failed = avatar.status === 'failed';
  // Status comes first, then the notice, then the caller's subtitle. `||` makes an empty notice
  // fall through. A ready avatar with the notice "Too dark" shows that notice, while a failed one
  // shows the failure text even if it has a notice.
  const shownSubtitle = statusText(avatar, copy) ?? (avatar.notice || subtitle);
  // While something is being made, the line holds progress text, so a notice must not turn it red
  // yet.
  const isWarning = failed || (!isMaking && Boolean(avatar.notice));
  // The order inside the frame matters: the veil covers the picture, and the badge comes after the
  // veil so that the check mark stays bright. The menu button is a sibling of the row, not a
  // child, so it is a separate press target.
  return (
    <View style={{ width }}>
      <MenuRow
        accessibilityState={{ selected: inUse, disabled: avatar.status === 'processing' }}
        accessibilityActions={[{ name: 'more', label: copy.more(name) }]}
        onAccessibilityAction={() => onMenu(null)}
        onPress={onPress}
        onMenu={onMenu}
        style={styles.card}
      >
        <AvatarFrame width={width} borderColor={inUse ? colors.text : 'transparent'}>
          <RetryingImage
            uri={videoAvatarImageUrl(avatar.id, 'thumb', avatar.version ?? undefined)}
            containerStyle={[styles.picture, { backgroundColor: colors.surfaceAlt }]}
            imageStyle={StyleSheet.absoluteFill}
          />
          {(isMaking || failed) && (
            <View style={styles.veil}>
              {isMaking ? <Spinner color="#fff" /> : <Ionicons name="alert-circle" size={26} color="#fff" />}
            </View>
          )}
          {inUse && (
            <View style={[styles.badge, { backgroundColor: colors.ink }]}>
              <Ionicons name="checkmark" size={14} color={colors.onInk} />
            </View>
          )}
        </AvatarFrame>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {name}
        </Text>
        <Text
          numberOfLines={subtitleLines}
          style={[styles.line, { color: isWarning ? colors.danger : colors.textDim }]}
        >
          {shownSubtitle}
        </Text>
        {inUse && <ScreenReaderText>{copy.current}</ScreenReaderText>}
      </MenuRow>
      <Touchable
        rippleBorderless
        accessibilityLabel={copy.more(name)}
        hitSlop={{ top: 4, bottom: 4, left: 8, right: 4 }}
        onPress={(event) => onMenu(anchorFromEvent(event))}
        style={[styles.more, { top: pictureHeight(width) }]}
      >
        <Ionicons name="ellipsis-horizontal" size={16} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

/**
 * `borderColor` is required even when no border should be seen. Passing "transparent" keeps the
 * border's space, so the picture doesn't shift when the avatar is selected.
 */
type AvatarFrameProps = { width: number; borderColor: string; dashed?: boolean; children: ReactNode };

/**
 * Sets only the height, so the parent must give it the same `width` or the ratio is lost. A width
 * of 120 gives a height of 160. The dashed style comes last so that its thinner border wins.
 */
export const AvatarFrame = ({ width, borderColor, dashed = false, children }: AvatarFrameProps) => (
  <View style={[styles.frame, { height: pictureHeight(width), borderColor }, dashed && styles.dashed]}>
    {children}
  </View>
);

/**
 * Some numbers depend on each other. The name's right padding of 28 is the menu button's width, so
 * a long name ends before the dots. The veil's offsets of 2 equal the frame's padding, and it
 * shares the picture's corner radius, so it covers exactly the picture.
 */
const styles = StyleSheet.create({
  card: { borderRadius: radius.lg },
  frame: {
    borderRadius: radius.lg,
    borderWidth: 2,
    padding: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dashed: { borderStyle: 'dashed', borderWidth: 1.5 },
  picture: { width: '100%', height: '100%', borderRadius: radius.lg - 3 },
  veil: {
    position: 'absolute',
    top: 2,
    right: 2,
    bottom: 2,
    left: 2,
    borderRadius: radius.lg - 3,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.38)',
  },
  badge: {
    position: 'absolute',
    top: 8,
    right: 8,
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { marginTop: 4, paddingLeft: 4, paddingRight: 28, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  line: { paddingHorizontal: 4, fontSize: 12, lineHeight: 16 },
  more: {
    position: 'absolute',
    right: 0,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
