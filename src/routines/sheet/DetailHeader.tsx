/*
 * Draws the bar at the top of a routine's details, with a close button on one side and a pill with
 * edit and more on the other. The more button opens a menu next to the pill, from which a run can
 * be started or the deletion requested. Deletion goes through a confirmation first. One state
 * value decides whether the menu, the confirmation or neither is shown.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { floatingLook } from '@/ui/header/headerDisc';
import { IconButton } from '@/ui/header/IconButton';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useTheme } from '@/ui/theme/ThemeProvider';

type DetailHeaderProps = {
  name: string;
  /**
   * `running` changes the menu item's label and disables it; `busy` only disables it.
   */
  running: boolean;
  busy: boolean;
  onClose: () => void;
  onEdit: () => void;
  onRunNow: () => void;
  onDelete: () => void;
};

/**
 * As a union, it can't describe the menu and the confirmation as open together. A null anchor
 * means that the pill's position isn't known.
 */
type OpenMenu = { kind: 'menu'; anchor: MenuAnchor | null } | { kind: 'deletion' } | null;

export function DetailHeader({
  name,
  running,
  busy,
  onClose,
  onEdit,
  onRunNow,
  onDelete,
}: DetailHeaderProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Measured to place the menu. The view sets `collapsable={false}`, because Android may otherwise
  // remove a plain layout view and leave nothing to measure.
  const pill = useRef<View>(null);
  const [openMenu, setOpenMenu] = useState<OpenMenu>(null);
  const close = () => setOpenMenu(null);

  const openMore = () => {
    // Without a mounted pill the menu still opens, just without an anchor.
    if (!pill.current) return setOpenMenu({ kind: 'menu', anchor: null });
    // The position arrives in a callback, so the menu opens only once it is known. A width of 0 is
    // no usable measurement and gives a null anchor.
    pill.current.measureInWindow((x, y, w, h) =>
      setOpenMenu({ kind: 'menu', anchor: w > 0 ? { x, y, w, h } : null }),
    );
  };
  return (
    <View style={styles.bar}>
      <IconButton name="close" label={t('common.close')} onPress={onClose} />
      <View ref={pill} collapsable={false} style={[styles.pill, floatingLook(colors)]}>
        <PillIcon name="pencil-outline" label={t('routines.edit')} onPress={onEdit} />
        <PillIcon name="ellipsis-horizontal" label={t('routines.more')} onPress={openMore} />
      </View>
      <SheetMenu
        visible={openMenu?.kind === 'menu'}
        anchor={openMenu?.kind === 'menu' ? openMenu.anchor : null}
        align="end"
        onClose={close}
        items={[
          {
            label: t(running ? 'routines.running' : 'routines.runNowMenu'),
            icon: 'play-outline',
            disabled: busy || running,
            onPress: onRunNow,
          },
          {
            label: t('common.delete'),
            icon: 'trash-outline',
            destructive: true,
            // The menu and the confirmation share `openMenu`, and closing the menu sets it to
            // null. Going through `afterSheetClose` lets the menu close first, so that this
            // doesn't wipe out the confirmation.
            onPress: () => afterSheetClose(() => setOpenMenu({ kind: 'deletion' })),
          },
        ]}
      />
      <ConfirmSheet
        visible={openMenu?.kind === 'deletion'}
        title={t('routines.deleteConfirm')}
        message={name}
        messageLines={2}
        confirmLabel={t('common.delete')}
        onConfirm={onDelete}
        onClose={close}
      />
    </View>
  );
}

/**
 * The icon is 36 high, and the hit slop adds 4 above and 4 below, which makes a touch height of 44
 * without a taller pill.
 */
function PillIcon({ name, label, onPress }: { name: IconName; label: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable
      rippleBorderless
      hitSlop={{ top: 4, bottom: 4 }}
      accessibilityLabel={label}
      onPress={onPress}
      style={styles.icon}
    >
      <Ionicons name={name} size={20} color={colors.text} />
    </Touchable>
  );
}

/**
 * The pill's radius of 18 is half the icon height of 36, so its ends are round.
 */
const styles = StyleSheet.create({
  bar: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  pill: { flexDirection: 'row', borderRadius: 18 },
  icon: { width: 44, height: 36, alignItems: 'center', justifyContent: 'center' },
});
