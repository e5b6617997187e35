/*
 * Provides the two frames around the drawer's content: a fixed column beside the page, and a panel
 * that slides over it above a dimming scrim. Both share the padding that keeps content clear of
 * the screen's insets. The sliding frame follows the shared open state, and a press on the scrim
 * or Back closes it through that state. On the web it also moves keyboard focus into the panel and
 * back.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { widthOfDrawer } from '@/navigation/drawer/drawerMotion';
import { closeDrawer, closeDrawerFromBack } from '@/navigation/drawer/drawerState';
import { useDrawerOpen } from '@/navigation/drawer/useDrawerState';
import { useBackCloses } from '@/platform/screen/layers';
import { PressArea } from '@/ui/controls/PressArea';
import { SIDEBAR_WIDTH } from '@/ui/layout/windowSizes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MovingPanel, Scrim } from './MovingPanel';
import { SkipToContent } from './SkipToContent';

const DARK_SIDEBAR_COLOR = '#181818';

type DrawerFrameProps = {
  children: ReactNode;
  /** The menu of a row is open, so the drawer can't be swiped away. */
  menuOpen: boolean;
};

/**
 * Adds the insets to the drawer's own spacing: with a top inset of 24 and a left inset of 0, the
 * padding is 28 above and 10 on the left.
 */
function usePanelPadding() {
  const { top, left } = useSafeAreaInsets();
  return { paddingTop: top + 4, paddingLeft: left + 10, paddingRight: 10 };
}

export function DockedFrame({ children }: Pick<DrawerFrameProps, 'children'>) {
  const { colors, scheme } = useTheme();
  const { left } = useSafeAreaInsets();
  // The left inset is added to the width as well as to the padding, so an inset of 30 widens the
  // column by 30 and leaves the content as wide as before.
  const look = {
    width: SIDEBAR_WIDTH + left,
    backgroundColor: scheme === 'dark' ? DARK_SIDEBAR_COLOR : colors.bg,
    borderRightColor: colors.border,
  };
  return (
    <View role="navigation" style={[styles.docked, usePanelPadding(), look]}>
      {Platform.OS === 'web' && <SkipToContent />}
      {children}
    </View>
  );
}

/**
 * While closed but still mounted, the scrim ignores pointers, so presses reach the page during the
 * slide out.
 */
export function SlidingFrame({ children, menuOpen }: DrawerFrameProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { left } = useSafeAreaInsets();
  const open = useDrawerOpen();
  const width = widthOfDrawer(useWindowDimensions().width) + left;

  // This frame is mounted until the panel has slid out. On phones, it handles Back for that long: a second press
  // right after the first would leave the app.
  useBackCloses(open || Platform.OS !== 'web', closeDrawerFromBack);

  const panel = useRef<View>(null);
  useEffect(() => {
    if (!open || Platform.OS !== 'web') return;
    // Must be read before the panel takes the focus, or the panel itself would be remembered.
    const opener = document.activeElement;
    panel.current?.focus();
    // Runs when the drawer closes or unmounts, and returns the focus to where it was. The check is
    // needed because the active element can be null.
    return () => {
      if (opener instanceof HTMLElement) opener.focus();
    };
  }, [open]);

  return (
    <View style={[StyleSheet.absoluteFill, styles.layer]}>
      <Scrim style={[StyleSheet.absoluteFill, styles.scrim, { pointerEvents: open ? 'auto' : 'none' }]}>
        <PressArea
          accessibilityRole="button"
          accessibilityLabel={t('common.close')}
          onPress={closeDrawer}
          style={StyleSheet.absoluteFill}
        />
      </Scrim>
      <MovingPanel
        ref={panel}
        menuOpen={menuOpen}
        width={width}
        tabIndex={-1}
        role="dialog"
        aria-modal={open}
        aria-label={t('drawer.open')}
        style={[styles.panel, usePanelPadding(), { backgroundColor: colors.bg }]}
      >
        {children}
      </MovingPanel>
    </View>
  );
}

const styles = StyleSheet.create({
  docked: { height: '100%', borderRightWidth: StyleSheet.hairlineWidth },
  layer: { pointerEvents: 'box-none' },
  scrim: { backgroundColor: 'rgba(0,0,0,0.42)' },
  panel: {
    position: 'absolute',
    left: 0,
    top: 0,
    bottom: 0,
    // Browsers ignore the width of their default focus ring, whose style is `auto`.
    outlineStyle: 'solid',
    outlineWidth: 0,
    boxShadow: '4px 0 18px rgba(0,0,0,0.18)',
  },
});
