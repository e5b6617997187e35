import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { StatusDot, type StatusTone } from '../page-chrome/StatusDot';

export const CARD_WIDTH = 560;
const RATIO = { least: 1, most: 2.4, usual: 1.6 };

/** The shape of a card's picture: very tall and very wide screens get some room around them. */
export function cardRatio(size: { width: number; height: number } | null): number {
  if (!size || size.width <= 0 || size.height <= 0) return RATIO.usual;
  return Math.min(RATIO.most, Math.max(RATIO.least, size.width / size.height));
}

type ComputerLiveCardProps = {
  tone: StatusTone;
  name: string;
  state?: string;
  actionLabel: string;
  onOpen?: () => void;
  ratio?: number;
  /** The picture of the screen. */
  children?: ReactNode;
};

/** A computer on which the assistant works, and the way to it. */
export function ComputerLiveCard(props: ComputerLiveCardProps) {
  const { tone, name, state, actionLabel, onOpen, ratio, children } = props;
  const { t } = useTranslation();
  const { colors, font, ui } = useTheme();
  return (
    <View style={[ui.card, styles.card]}>
      {children && (
        <Pressable
          accessibilityRole={onOpen ? 'button' : undefined}
          accessibilityLabel={t('chat.computerUseOpen')}
          disabled={!onOpen}
          onPress={onOpen}
          style={{ aspectRatio: ratio, backgroundColor: colors.surfaceAlt }}
        >
          {children}
        </Pressable>
      )}
      <View style={styles.line}>
        <View
          accessible
          accessibilityLabel={state ? `${name}, ${state}` : name}
          accessibilityLiveRegion="polite"
          style={styles.words}
        >
          <StatusDot tone={tone} />
          <Text numberOfLines={1} style={[font.label, styles.name, { color: colors.text }]}>
            {name}
          </Text>
          {state && (
            <Text numberOfLines={1} style={[font.label, styles.state, { color: colors.textDim }]}>
              {`· ${state}`}
            </Text>
          )}
        </View>
        {onOpen && <PillButton small label={actionLabel} onPress={onOpen} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: CARD_WIDTH, padding: 0, overflow: 'hidden' },
  line: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingLeft: space.md,
    paddingRight: space.sm,
  },
  words: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1 },
  state: { flexShrink: 0 },
});
