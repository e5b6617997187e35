/*
 * Fills the routine page when there is nothing to list: a drawing, a title and two lines that
 * scroll, above two fixed buttons for creating a routine in chat or by hand. Optional children
 * follow the texts, for instance to offer more content. One background colour is chosen at the top
 * and passed on to the drawing, which needs it to cover its own lines. `RoutineEmptyArt` can also
 * be used alone.
 */
import type { ReactElement, ReactNode } from 'react';
import {
  type RefreshControlProps,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Circle, Path, Rect } from 'react-native-svg';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { useColumn } from '@/ui/layout/contentColumn';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { routineSurfaces } from '../routineColors';

type RoutineEmptyProps = {
  onChat: () => void;
  onManual: () => void;
  /** Uses the colours of a page made of cards. */
  onCardPage?: boolean;
  /**
   * Goes to the inner `ScrollView`, so pulling down works although the page has no list.
   */
  refreshControl?: ReactElement<RefreshControlProps>;
  /**
   * Without children the texts are centred vertically; with them the content starts at the top.
   */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

export function RoutineEmpty(props: RoutineEmptyProps) {
  const { onChat, onManual, onCardPage = false, refreshControl, children, style } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Added to the buttons' padding to keep them above the system's bottom area: an inset of 34
  // gives 50.
  const { bottom } = useSafeAreaInsets();
  // Applied to both the scrolling content and the buttons, so that their edges line up.
  const column = useColumn();
  const { page, card } = routineSurfaces(colors);
  // On a card page, the secondary button also takes the card colour, to stand out from this
  // background.
  const background = onCardPage ? page : colors.bg;
  return (
    <View style={[styles.fill, { backgroundColor: background }, style]}>
      <ScrollView
        style={styles.fill}
        refreshControl={refreshControl}
        contentContainerStyle={[styles.content, column, !children && styles.middle]}
      >
        <View style={styles.texts}>
          <RoutineEmptyArt background={background} />
          <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
            {t('routines.emptyTitle')}
          </Text>
          <Text style={[styles.line, { color: colors.textDim }]}>{t('routines.emptyLine1')}</Text>
          <Text style={[styles.line, { color: colors.textDim }]}>{t('routines.emptyLine2')}</Text>
        </View>
        {children}
      </ScrollView>
      <View style={[styles.buttons, column, { paddingBottom: bottom + 16 }]}>
        <AccountButton label={t('routines.createInChat')} onPress={onChat} style={styles.button} />
        <AccountButton
          secondary
          label={t('routines.createManually')}
          onPress={onManual}
          style={[styles.button, onCardPage && { backgroundColor: card }]}
        />
      </View>
    </View>
  );
}

/** The squares of a calendar's days in the drawing. */
const DAYS = [38, 60, 82].flatMap((x) => [42, 60].map((y) => ({ x, y })));

/**
 * Draws a calendar with a clock over its lower left corner. The clock's circle is filled with
 * `background` and comes after the calendar, so it hides the lines and the part of a day square
 * beneath it; a colour other than the page's would show as a disc. The height follows the 120 by
 * 104 view box: a size of 132 gives 114.4.
 */
export function RoutineEmptyArt({ background, size = 132 }: { background: string; size?: number }) {
  const { colors } = useTheme();
  const stroke = { stroke: colors.textFaint, strokeWidth: 2.5, strokeLinecap: 'round' } as const;
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants">
      <Svg width={size} height={(size * 104) / 120} viewBox="0 0 120 104">
        <Rect x={22} y={14} width={84} height={74} rx={12} fill="none" {...stroke} />
        <Path d="M22 34H106M44 7V20M84 7V20" fill="none" {...stroke} />
        {DAYS.map(({ x, y }) => (
          <Rect
            key={`${x} ${y}`}
            x={x}
            y={y}
            width={11}
            height={11}
            rx={3}
            fill={colors.textFaint}
            opacity={0.3}
          />
        ))}
        <Circle cx={30} cy={78} r={20} fill={background} {...stroke} />
        <Path d="M30 66V78L38 83" fill="none" strokeLinejoin="round" {...stroke} />
      </Svg>
    </View>
  );
}

/**
 * `flexGrow` in `content` stretches short content to the full height, which `middle` needs for
 * centring, while longer content can still scroll.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1, padding: 16 },
  middle: { justifyContent: 'center' },
  texts: { alignItems: 'center', paddingVertical: 24 },
  title: {
    marginTop: 20,
    marginBottom: 8,
    fontSize: 20,
    lineHeight: 26,
    fontWeight: '700',
    textAlign: 'center',
  },
  line: { fontSize: 14, lineHeight: 22, textAlign: 'center' },
  buttons: { gap: 10, paddingHorizontal: 16, paddingTop: 8 },
  button: { minHeight: 52 },
});
