/*
 * Draws the row of quick actions: export, send to friends, publish, copy the link and hand it to
 * other apps. Each render builds a table of tiles from the sheet state, picks the keys that suit
 * the subject and draws them with TileButton. The tiles keep no state; their handlers call actions
 * that take the sheet, and the sheet state in turn decides labels, icons and spinners.
 */
import { StyleSheet, View } from 'react-native';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type ShareTileKey, shareTileKeys } from '../texts/shareWording';
import { usePanelTexts } from '../texts/usePanelTexts';
import { chooseVisibility, sendToFriends } from './choices';
import { copyLink, runExport, shareLink } from './linkActions';
import { publishShared } from './publishShared';
import { visibilityOf } from './shareRecords';
import { canShareLink, copiesPassword, isBusy } from './shareSelectors';
import type { ShareSheet, ShareSheetState } from './shareSheet';

type Tile = {
  icon: IconName;
  label: string;
  /**
   * For screen readers, when the visible label isn't enough: export keeps its name here while the
   * label shows a percentage.
   */
  spokenLabel?: string;
  /** Only the owner can open the item yet: a tap offers to make it public. */
  isFaint?: boolean;
  /**
   * Puts a spinner in place of the icon and disables this one tile.
   */
  isRunning?: boolean;
  onPress: () => void;
};

export function ShareTiles({ sheet }: { sheet: ShareSheet }) {
  const texts = usePanelTexts();
  const community = useCommunityStrings();
  const state = sheet.state.use();
  const isDisabled = isBusy(state) || state.load !== 'ready';
  const canShare = canShareLink(state);

  // Wraps an action that needs a link others can open. On a private item the tap only leads to the
  // question about going public; the action doesn't run afterwards, so the user has to tap again.
  // In any other state without a shareable link the tap does nothing.
  const withPublicLink = (action: (sheet: ShareSheet) => Promise<void>) => () => {
    if (canShare) void action(sheet);
    else if (visibilityOf(state.record) === 'private') chooseVisibility(sheet, 'link');
  };
  const tiles: Record<ShareTileKey | 'community', Tile> = {
    export: {
      icon: 'download-outline',
      label: exportLabel(state, texts),
      spokenLabel: texts.exportFile,
      isRunning: state.exporting !== null,
      onPress: () => void runExport(sheet),
    },
    friends: { icon: 'people-outline', label: texts.sendFriends, onPress: () => sendToFriends(sheet) },
    community: {
      icon: 'compass-outline',
      label: community.title,
      onPress: () => void publishShared(sheet),
    },
    copy: {
      icon: state.copied ? 'checkmark' : 'link-outline',
      label: state.copied ? texts.copied : texts.copyLink,
      spokenLabel: copiesPassword(state) ? texts.copyLinkPw : undefined,
      isFaint: !canShare,
      onPress: withPublicLink(copyLink),
    },
    apps: {
      icon: 'share-outline',
      label: texts.otherApps,
      isFaint: !canShare,
      isRunning: state.isSharingToApps,
      onPress: withPublicLink(shareLink),
    },
  };
  const canPublish = sheet.subject.kind !== 'chat';
  // 'community' isn't one of the shareTileKeys, so it is inserted right after friends: for a file,
  // 'friends', 'copy' becomes 'friends', 'community', 'copy'.
  const keys = shareTileKeys(sheet.subject.kind, sheet.host().onExport !== undefined).flatMap((key) =>
    key === 'friends' && canPublish ? ([key, 'community'] as const) : key,
  );
  return (
    <View style={styles.tiles}>
      {keys.map((key) => (
        <TileButton key={key} tile={tiles[key]} disabled={isDisabled} />
      ))}
    </View>
  );
}

/**
 * A null fraction means that there is no usable total yet. A fraction of 0.426 shows as 43%.
 */
function exportLabel({ exporting }: ShareSheetState, texts: ReturnType<typeof usePanelTexts>) {
  if (!exporting) return texts.exportFile;
  return exporting.fraction === null ? texts.preparing : `${Math.round(exporting.fraction * 100)}%`;
}

function TileButton({ tile, disabled }: { tile: Tile; disabled: boolean }) {
  // The default also covers a tile that passes undefined on purpose, as copy does when no password
  // goes along.
  const { icon, label, spokenLabel = label, isFaint = false, isRunning = false, onPress } = tile;
  const { colors } = useTheme();
  // Being faint plays no part here: a faint tile must stay tappable to offer going public.
  const isDisabled = disabled || isRunning;
  return (
    <Touchable
      accessibilityLabel={spokenLabel}
      accessibilityState={{ disabled: isDisabled, busy: isRunning }}
      disabled={isDisabled}
      onPress={onPress}
      rippleColor="transparent"
      style={({ pressed }) => [
        styles.tile,
        label.includes(' ') && styles.wrapping,
        pressed && styles.pressed,
      ]}
    >
      <View style={[styles.disc, isFaint && styles.faint, { backgroundColor: colors.surfaceHi }]}>
        {isRunning ? <Spinner /> : <Ionicons name={icon} size={22} color={colors.text} />}
      </View>
      <Text numberOfLines={2} style={[styles.label, { color: isFaint ? colors.textDim : colors.text }]}>
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', gap: 4, marginTop: 16 },
  // A tile grows with its label, because some languages need more space.
  tile: { flexGrow: 1, flexShrink: 1, alignItems: 'center', gap: 6 },
  // Labels of several words give way first: a single word would break inside.
  wrapping: { flexShrink: 1000 },
  faint: { opacity: 0.45 },
  pressed: { opacity: 0.6 },
  disc: { width: 52, height: 52, borderRadius: 26, alignItems: 'center', justifyContent: 'center' },
  label: { maxWidth: 100, fontSize: 13, lineHeight: 18, textAlign: 'center' },
});
