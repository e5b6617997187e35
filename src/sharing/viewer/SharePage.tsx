/*
 * Lays out the page of an opened share and switches its body by the viewer's state: the item, a
 * gate that says why it can't be seen, or a spinner. The header stays in all of these states, so
 * the visitor can leave at any time. Loading and unlocking are left to the viewer; this component
 * only passes the gate's actions on to it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ShareViewerGate } from './ShareViewerGate';
import type { OpenedShare } from './useShareViewer';

type SharePageProps<Item> = {
  share: OpenedShare<Item>;
  signedIn: boolean;
  /**
   * Gets null as long as no item is shown, so it needs a title for that case too.
   */
  titleOf: (item: Item | null) => string;
  divider?: boolean;
  /**
   * A function, because the content can only be built once there is an item.
   */
  children: (item: Item) => ReactNode;
};

export function SharePage<Item>({
  share,
  signedIn,
  titleOf,
  divider = false,
  children,
}: SharePageProps<Item>) {
  const { viewer, leave, signIn } = share;
  const { ui } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const column = useColumn(READING_WIDTH);
  const view = viewer.view.use();
  // For the header, which is drawn in every state; its divider also waits for the item.
  const item = view.status === 'shown' ? view.item : null;
  return (
    <View style={[ui.screen, { paddingTop: top, paddingLeft: left, paddingRight: right }]}>
      <ScreenHeader title={titleOf(item)} onBack={leave} divider={divider && item !== null} />
      {view.status === 'shown' && children(view.item)}
      {view.status === 'refused' && (
        <View style={[styles.fill, column]}>
          <ShareViewerGate
            gate={view.gate}
            signedIn={signedIn}
            onUnlock={viewer.unlockWith}
            onSignIn={signIn}
            onRetry={() => void viewer.load()}
            onBack={leave}
          />
        </View>
      )}
      {view.status === 'loading' && (
        <View style={styles.waiting}>
          <LateSpinner after={300} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
