import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useComputerPageColor } from './pageLook';

type RemotePageProps = { background?: string; children: ReactNode };

/** Background and margins of a page that shows a remote screen. */
export function RemotePage({ background, children }: RemotePageProps) {
  const { top, bottom, left, right } = useSafeAreaInsets();
  const pageColor = useComputerPageColor();
  // An open keyboard already covers the bottom inset.
  const paddingBottom = useKeyboardVisible() ? 0 : bottom;
  const insets = { paddingTop: top, paddingBottom, paddingLeft: left, paddingRight: right };
  return <View style={[styles.page, insets, { backgroundColor: background ?? pageColor }]}>{children}</View>;
}

const styles = StyleSheet.create({ page: { flex: 1 } });
