/*
 * Draws a dialog card centered on a backdrop, and the body text used in it. Title and buttons
 * stand outside the scrolling part, so they stay visible however long the content is.
 */
import type { ReactNode, Ref } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type DialogButton, DialogButtons } from '@/ui/sheets/DialogButtons';
import { DialogTitle } from '@/ui/sheets/DialogTexts';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type GateCardProps = {
  title: string;
  buttons: readonly DialogButton[];
  /**
   * Lets the parent scroll the body, for instance down to a warning.
   */
  scrollRef?: Ref<ScrollView>;
  children: ReactNode;
};

export function GateCard({ title, buttons, scrollRef, children }: GateCardProps) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // The body may take half the window, but its limit is never below 220: a height of 800 gives
  // 400, and a height of 400 gives 220 instead of 200. The backdrop adds 16 to the safe area at
  // the top and bottom.
  return (
    <View
      style={[
        styles.holder,
        { backgroundColor: colors.scrim, paddingTop: top + 16, paddingBottom: bottom + 16 },
      ]}
    >
      <View style={[styles.card, { backgroundColor: colors.surface }]}>
        <DialogTitle tight>{title}</DialogTitle>
        <ScrollView
          ref={scrollRef}
          style={[styles.body, { maxHeight: Math.max(220, height / 2) }]}
          overScrollMode="never"
        >
          {children}
        </ScrollView>
        <DialogButtons buttons={buttons} stacked={false} />
      </View>
    </View>
  );
}

export function GateText({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return <Text style={[styles.text, { color: colors.text }]}>{children}</Text>;
}

/**
 * The body doesn't grow, so a short text leaves the card small. It may shrink, so when the card
 * reaches the full height, the body gives way and not the buttons.
 */
const styles = StyleSheet.create({
  holder: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 20 },
  card: {
    width: '100%',
    maxWidth: 420,
    maxHeight: '100%',
    paddingTop: 22,
    paddingHorizontal: 20,
    paddingBottom: 16,
    borderRadius: radius.xl,
  },
  body: { flexGrow: 0, flexShrink: 1, marginTop: 6, marginBottom: 16 },
  text: { fontSize: 14, lineHeight: 21 },
});
