import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { shownFileName } from '@/files/shownFileName';
import type { PreviewAction } from '@/files/viewerItem';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable, type TouchableProps } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { VIEWER_COPY } from '../viewerCopy';
import type { BarActions } from './barActions';
import type { FileVersions } from './useFileVersions';
import { VersionButton } from './VersionButton';

export const TOP_BAR_HEIGHT = 56;

const BUTTON_SIZE = 40;
const DARK_BACKGROUND = 'rgba(58,58,60,0.82)';

type ViewerTopBarProps = {
  dark: boolean;
  name: string;
  position: { index: number; count: number } | null;
  versions: FileVersions;
  actions: BarActions;
  running: {
    id: PreviewAction['id'];
    /** False if the action works on another file of the gallery. */
    isThisFile: boolean;
  } | null;
  onRun: (action: PreviewAction) => void;
  onClose: () => void;
  onLocate?: () => void;
};

export function ViewerTopBar(props: ViewerTopBarProps) {
  const { dark, name, position, versions, actions, running, onRun, onClose, onLocate } = props;
  const { t } = useTranslation();
  const copy = useCopy(VIEWER_COPY);
  const { colors } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const shareButton = useRef<View>(null);
  const moreButton = useRef<View>(null);
  const [menuAt, setMenuAt] = useState<MenuAnchor | null>(null);

  const { save, share, menu } = actions;
  const hasShare = share !== null || menu.length > 0;
  const hasMore = share !== null && menu.length > 0;
  // Unless there is a third button, both sides are equally wide, so that the name between them is centred.
  const buttonsPerSide = onLocate || (save && hasShare) ? 2 : 1;
  const sideStyle = { minWidth: buttonsPerSide * (BUTTON_SIZE + space.sm) - space.sm };
  const openMenu = (button: View | null) =>
    button?.measureInWindow((x, y, w, h) => setMenuAt({ x, y, w, h }));

  const buttonColors = dark
    ? { color: '#fff', background: DARK_BACKGROUND }
    : { color: colors.text, background: colors.bg };
  const isRunningElsewhere = running !== null && !running.isThisFile;
  const isSaving = running?.isThisFile === true && running.id === 'save';
  const isSharing = running?.isThisFile === true && running.id !== 'save';
  return (
    <View style={[styles.bar, { top: top + 6, left: left + space.md, right: right + space.md }]}>
      <View style={[styles.side, sideStyle]}>
        <BarButton icon="close" label={t('common.close')} {...buttonColors} onPress={onClose} />
        {onLocate && (
          <BarButton
            icon="chatbubble-ellipses-outline"
            label={t('viewer.locateInChat')}
            {...buttonColors}
            onPress={onLocate}
          />
        )}
      </View>
      <View style={styles.middle}>
        {!dark && (
          <SheetHeading numberOfLines={1} aria-level={2} style={[styles.name, { color: buttonColors.color }]}>
            {shownFileName(name)}
          </SheetHeading>
        )}
        {position && (
          <Text style={styles.position}>
            {position.index + 1} / {position.count}
          </Text>
        )}
        <VersionButton versions={versions} />
      </View>
      <View style={[styles.side, styles.end, sideStyle]}>
        {save && (
          <BarButton
            icon="arrow-down"
            label={copy.savePhotos}
            {...buttonColors}
            busy={isSaving}
            disabled={running !== null}
            isFaint={isRunningElsewhere}
            onPress={() => onRun(save)}
          />
        )}
        {hasShare && (
          <BarButton
            ref={shareButton}
            icon="share-outline"
            label={copy.share}
            {...buttonColors}
            busy={isSharing}
            disabled={running !== null}
            isFaint={isRunningElsewhere}
            expanded={share ? undefined : menuAt !== null}
            onPress={() => (share ? onRun(share) : openMenu(shareButton.current))}
          />
        )}
        {hasMore && (
          <BarButton
            ref={moreButton}
            icon="ellipsis-horizontal"
            label={copy.more}
            {...buttonColors}
            expanded={menuAt !== null}
            onPress={() => openMenu(moreButton.current)}
          />
        )}
      </View>
      <SheetMenu
        visible={menuAt !== null}
        anchor={menuAt}
        onClose={() => setMenuAt(null)}
        items={menu.map((action) => ({
          label: action.label,
          // The viewer's own actions have an id: save, share and open elsewhere.
          icon: action.id ? 'share-outline' : undefined,
          onPress: () => onRun(action),
        }))}
      />
    </View>
  );
}

type BarButtonProps = Pick<TouchableProps, 'ref' | 'disabled'> & {
  icon: IconName;
  label: string;
  color: string;
  background: string;
  busy?: boolean;
  isFaint?: boolean;
  expanded?: boolean;
  onPress: () => void;
};

function BarButton({
  icon,
  label,
  color,
  background,
  busy = false,
  isFaint = false,
  expanded,
  ...press
}: BarButtonProps) {
  const content: ReactNode = busy ? (
    <Spinner color={color} />
  ) : (
    <Ionicons name={icon} size={22} color={color} />
  );
  return (
    <Touchable
      rippleBorderless
      hitSlop={4}
      accessibilityLabel={label}
      accessibilityState={{ busy, expanded, disabled: press.disabled ?? false }}
      style={[styles.button, { backgroundColor: background }, isFaint && styles.faint]}
      {...press}
    >
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    zIndex: 1,
    flexDirection: 'row',
    gap: space.sm,
    pointerEvents: 'box-none',
  },
  side: { flexDirection: 'row', gap: space.sm, pointerEvents: 'box-none' },
  end: { justifyContent: 'flex-end' },
  middle: {
    flex: 1,
    minHeight: BUTTON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
  position: {
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: 14,
    lineHeight: 20,
    color: '#fff',
    backgroundColor: DARK_BACKGROUND,
    fontVariant: ['tabular-nums'],
  },
  button: {
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    borderRadius: BUTTON_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  faint: { opacity: 0.4 },
});
