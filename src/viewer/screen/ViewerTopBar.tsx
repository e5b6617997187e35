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

const BUTTON = 40;
const OVER_PICTURES = 'rgba(58,58,60,0.82)';

type ViewerTopBarProps = {
  dark: boolean;
  name: string;
  place: { index: number; count: number } | null;
  versions: FileVersions;
  actions: BarActions;
  running: {
    id: PreviewAction['id'];
    /** False if the action works on another file of the gallery. */
    here: boolean;
  } | null;
  onRun: (action: PreviewAction) => void;
  onClose: () => void;
  onLocate?: () => void;
};

export function ViewerTopBar(props: ViewerTopBarProps) {
  const { dark, name, place, versions, actions, running, onRun, onClose, onLocate } = props;
  const { t } = useTranslation();
  const copy = useCopy(VIEWER_COPY);
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const shareButton = useRef<View>(null);
  const moreButton = useRef<View>(null);
  const [menuAt, setMenuAt] = useState<MenuAnchor | null>(null);

  const { save, share, menu } = actions;
  const hasShare = share !== null || menu.length > 0;
  const hasMore = share !== null && menu.length > 0;
  const sides = Math.max(onLocate ? 2 : 1, Math.min(2, Number(save !== null) + Number(hasShare)));
  const side = { minWidth: sides * (BUTTON + space.sm) - space.sm };
  const openMenu = (button: View | null) =>
    button?.measureInWindow((x, y, w, h) => setMenuAt({ x, y, w, h }));

  const look = dark
    ? { color: '#fff', background: OVER_PICTURES }
    : { color: colors.text, background: colors.bg };
  const elsewhere = running !== null && !running.here;
  const isSaving = running?.here === true && running.id === 'save';
  const isSharing = running?.here === true && running.id !== 'save';
  return (
    <View style={[styles.bar, { top: top + 6 }]}>
      <View style={[styles.side, side]}>
        <BarButton icon="close" label={t('common.close')} {...look} onPress={onClose} />
        {onLocate && (
          <BarButton
            icon="chatbubble-ellipses-outline"
            label={t('viewer.locateInChat')}
            {...look}
            onPress={onLocate}
          />
        )}
      </View>
      <View style={styles.middle}>
        {!dark && (
          <SheetHeading numberOfLines={1} aria-level={2} style={[styles.name, { color: look.color }]}>
            {shownFileName(name)}
          </SheetHeading>
        )}
        {place && (
          <Text style={styles.place}>
            {place.index + 1} / {place.count}
          </Text>
        )}
        <VersionButton versions={versions} />
      </View>
      <View style={[styles.side, styles.end, side]}>
        {save && (
          <BarButton
            icon="arrow-down"
            label={copy.savePhotos}
            {...look}
            busy={isSaving}
            disabled={running !== null}
            faint={elsewhere}
            onPress={() => onRun(save)}
          />
        )}
        {hasShare && (
          <BarButton
            ref={shareButton}
            icon="share-outline"
            label={copy.share}
            {...look}
            busy={isSharing}
            disabled={running !== null}
            faint={elsewhere}
            expanded={share ? undefined : menuAt !== null}
            onPress={() => (share ? onRun(share) : openMenu(shareButton.current))}
          />
        )}
        {hasMore && (
          <BarButton
            ref={moreButton}
            icon="ellipsis-horizontal"
            label={copy.more}
            {...look}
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
          icon: action.id && 'share-outline',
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
  faint?: boolean;
  expanded?: boolean;
  onPress: () => void;
};

function BarButton({
  icon,
  label,
  color,
  background,
  busy = false,
  faint = false,
  expanded,
  ...press
}: BarButtonProps) {
  const sign: ReactNode = busy ? <Spinner color={color} /> : <Ionicons name={icon} size={22} color={color} />;
  return (
    <Touchable
      rippleBorderless
      hitSlop={4}
      accessibilityLabel={label}
      accessibilityState={{ busy, expanded, disabled: press.disabled ?? false }}
      style={[styles.button, { backgroundColor: background }, faint && styles.faint]}
      {...press}
    >
      {sign}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: space.md,
    right: space.md,
    zIndex: 1,
    flexDirection: 'row',
    gap: space.sm,
    pointerEvents: 'box-none',
  },
  side: { flexDirection: 'row', gap: space.sm, pointerEvents: 'box-none' },
  end: { justifyContent: 'flex-end' },
  middle: {
    flex: 1,
    minHeight: BUTTON,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
  place: {
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: 14,
    lineHeight: 20,
    color: '#fff',
    backgroundColor: OVER_PICTURES,
    fontVariant: ['tabular-nums'],
  },
  button: {
    width: BUTTON,
    height: BUTTON,
    borderRadius: BUTTON / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  faint: { opacity: 0.4 },
});
