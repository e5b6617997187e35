/*
 * Draws the wide card that presents a computer: the caller's content in the middle, an optional
 * status pill at the bottom left and an optional action pill at the bottom right. With `onOpen`
 * the whole card is the button, and the action pill is only its visible label. `CardPlaceholder`
 * is content for a card that has an icon and perhaps a hint to show instead of a picture.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { StatusDot, type StatusTone } from '../page-chrome/StatusDot';

export type ComputerStatus = { readonly tone: StatusTone; readonly label: string };

/**
 * A null `status` leaves out the status pill. `openLabel` has an effect only together with
 * `onOpen`, and a translated default replaces it when it is missing.
 */
type ComputerCardProps = {
  status: ComputerStatus | null;
  onOpen?: () => void;
  openLabel?: string;
  children: ReactNode;
};

const MIN_HEIGHT = 200;
const MAX_WINDOW_SHARE = 0.55;

export function ComputerCard({ status, onOpen, openLabel, children }: ComputerCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The card's height follows from its width (400 wide gives 400 / 1.6 = 250), so a wide window
  // needs a limit. A window 800 high allows 440; one 300 high would allow 165, so the minimum of
  // 200 applies.
  const maxHeight = Math.max(MIN_HEIGHT, MAX_WINDOW_SHARE * useWindowDimensions().height);
  const look = [styles.card, pageCard(colors), { maxHeight }];
  const content = (
    <>
      {children}
      {status && (
        <Pill style={styles.start}>
          <StatusDot tone={status.tone} />
          <Text style={[styles.label, { color: colors.text }]}>{status.label}</Text>
        </Pill>
      )}
      {onOpen && (
        <Pill style={styles.end}>
          <Text style={[styles.label, styles.strong, { color: colors.text }]}>
            {openLabel ?? t('computer.viewScreen')}
          </Text>
        </Pill>
      )}
    </>
  );
  // Without an action the card is a plain view, so it doesn't react to touches.
  if (!onOpen) return <View style={look}>{content}</View>;
  return (
    <Touchable once onPress={onOpen} style={look}>
      {content}
    </Touchable>
  );
}

/**
 * Positioned absolutely, so a pill doesn't push the centred content aside. `style` comes last and
 * supplies the side the pill is attached to.
 */
function Pill({ style, children }: { style: StyleProp<ViewStyle>; children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.pill, { backgroundColor: colors.surfaceHi }, style]}>{children}</View>;
}

/**
 * `!!hint` turns an empty hint into false; React Native fails on a bare empty string outside a
 * text element. The bottom padding lifts the content away from the pills.
 */
export function CardPlaceholder({ icon, hint }: { icon: ReactNode; hint?: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.placeholder}>
      <View style={[styles.holder, { backgroundColor: colors.surfaceAlt }]}>{icon}</View>
      {!!hint && <Text style={[styles.hint, { color: colors.textDim }]}>{hint}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: '100%',
    aspectRatio: 1.6,
    borderRadius: radius.xl,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: {
    position: 'absolute',
    bottom: 12,
    minHeight: 30,
    maxWidth: '60%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
  },
  start: { left: 12 },
  end: { right: 12 },
  label: { fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '600' },
  placeholder: { alignItems: 'center', gap: 10, paddingBottom: 20 },
  holder: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  hint: { fontSize: 13, lineHeight: 18 },
});
