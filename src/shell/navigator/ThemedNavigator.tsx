/*
 * Builds the frame around the app's pages: navigation theme, status bar, drawer or docked sidebar,
 * the stack of pages, and the parts that belong to an account. Path, user and window size decide
 * whether the sidebar is docked, and that value steers the rest: which `AppDrawer` is rendered,
 * whether swipes and Back may open it, and whether an open drawer makes the page inert. The stack
 * itself is rendered in every case.
 */
import { DarkTheme, DefaultTheme, ThemeProvider, usePathname } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useMemo } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useAuth } from '@/auth/AuthProvider';
import { setDrawerDockable } from '@/navigation/drawer/drawerState';
import { useDrawerOpen, useSidebarHidden } from '@/navigation/drawer/useDrawerState';
import { docksSidebar, isTopRoute } from '@/shell/addresses/topRoutes';
import { useAndroidKeyboardInset } from '@/ui/keyboard/useAndroidKeyboardInset';
import { useSidebarHiddenByPage } from '@/ui/layout/dockedSidebar';
import { inertWhile } from '@/ui/layout/inertWhile';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAccountParts } from '../lazy-screens/useAccountParts';
import { DrawerSwipes } from './DrawerSwipes';
import { RootStack } from './RootStack';
import { useBackButton } from './useBackButton';
import { useFirstPageInHistory } from './useFirstPageInHistory';
import { useSignedOutRedirect } from './useSignedOutRedirect';

export function ThemedNavigator() {
  const { scheme, colors } = useTheme();
  const { user } = useAuth();
  const path = usePathname();
  // Each use below checks this first, so `RootStack` can show before these parts exist.
  const accountParts = useAccountParts();
  const docked = docksSidebar(path, Boolean(user), useWindowDimensions());
  const isHiddenByPage = useSidebarHiddenByPage();
  const isHiddenByUser = useSidebarHidden();
  const drawerOpen = useDrawerOpen();
  // A docked sidebar has nothing to pull in, so swipes and Back open the drawer just on top routes
  // without one.
  const swipeOpensDrawer = isTopRoute(path) && !docked;
  const { ref, onLayout, bottom } = useAndroidKeyboardInset();
  // Android moves a sheet above the keyboard by itself: padding would move it twice.
  const isInSheet = Platform.OS !== 'web' && path.startsWith('/context-chat/');

  useBackButton(swipeOpensDrawer);
  useFirstPageInHistory();
  useSignedOutRedirect();
  useEffect(() => setDrawerDockable(docked), [docked]);

  // Memoized, because a new theme object on each render would make all readers of the navigation
  // theme render again. Any scheme but 'light' takes the dark base, which also supplies what isn't
  // replaced here, such as the fonts.
  const theme = useMemo(() => {
    const base = scheme === 'light' ? DefaultTheme : DarkTheme;
    const { accent: primary, bg, text, border, danger: notification } = colors;
    return {
      ...base,
      colors: { ...base.colors, primary, background: bg, card: bg, text, border, notification },
    };
  }, [scheme, colors]);
  const background = { backgroundColor: colors.bg };

  // Order matters in this row: the docked drawer comes before the page and takes room beside it,
  // while the other one comes after the page and is therefore drawn above it.
  return (
    <ThemeProvider value={theme}>
      <StatusBar style={scheme === 'light' ? 'dark' : 'light'} />
      <DrawerSwipes on={swipeOpensDrawer} style={[styles.row, background]}>
        {accountParts && docked && !isHiddenByPage && !isHiddenByUser && <accountParts.AppDrawer docked />}
        <View
          ref={ref}
          role="main"
          {...inertWhile(drawerOpen && !docked)}
          onLayout={onLayout}
          style={[styles.main, background, { paddingBottom: isInSheet ? 0 : bottom }]}
        >
          <RootStack />
          {accountParts && <accountParts.CallBelowPage />}
        </View>
        {accountParts && !docked && <accountParts.AppDrawer docked={false} />}
        {accountParts && <accountParts.BesideScreens />}
      </DrawerSwipes>
    </ThemeProvider>
  );
}

/**
 * With a minimum width of 0, the page can shrink to the room beside the docked sidebar, however
 * wide its content is.
 */
const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row' },
  main: { flex: 1, minWidth: 0 },
});
