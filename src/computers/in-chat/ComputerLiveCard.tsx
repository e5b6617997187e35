import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { clamp } from '@/lib/clamp';
import { CardFrame } from '@/render/cards/CardFrame';
import { cardStyles } from '@/render/cards/cardStyles';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { StatusDot, type StatusTone } from '../page-chrome/StatusDot';
import { usePictureArea } from './usePictureArea';

export const CARD_WIDTH = 560;
const ASPECT_RATIO = { min: 1, max: 2.4, default: 1.6 };

export function cardRatio(size: { width: number; height: number } | null): number {
  if (!size || size.width <= 0 || size.height <= 0) return ASPECT_RATIO.default;
  return clamp(size.width / size.height, ASPECT_RATIO.min, ASPECT_RATIO.max);
}

type ComputerLiveCardProps = {
  tone: StatusTone;
  name: string;
  state?: string;
  actionLabel: string;
  onOpen?: () => void;
  /** Width of the picture divided by its height. Without it, the card has no picture. */
  ratio?: number;
  /** Whether a picture has arrived. */
  pictured?: boolean;
  /** Identifies the stream, to remember whether it ever had a picture. */
  pictureKey?: string;
  children?: ReactNode;
};

export function ComputerLiveCard(props: ComputerLiveCardProps) {
  const { tone, name, state, actionLabel, onOpen, ratio, children, pictured = true, pictureKey = '' } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const mayHavePicture = ratio !== undefined && Boolean(children);
  const showsPicture = usePictureArea(mayHavePicture, pictured, pictureKey);
  // The picture area stays mounted while closed, so that a picture which arrives late can open it.
  const stage = showsPicture ? { aspectRatio: ratio, backgroundColor: colors.surfaceAlt } : styles.closed;
  return (
    <CardFrame style={styles.card}>
      {mayHavePicture && !onOpen && <View style={stage}>{children}</View>}
      {mayHavePicture && onOpen && (
        <Touchable
          // Keyboard users have the button below, which does the same.
          tabIndex={-1}
          accessibilityLabel={t('chat.computerUseOpen')}
          accessibilityElementsHidden={!showsPicture}
          importantForAccessibility={showsPicture ? 'auto' : 'no-hide-descendants'}
          aria-hidden={!showsPicture}
          onPress={onOpen}
          style={stage}
        >
          {children}
        </Touchable>
      )}
      <View style={styles.line}>
        <View
          accessible
          accessibilityLabel={state ? `${name}, ${state}` : name}
          accessibilityLiveRegion="polite"
          style={styles.words}
        >
          <StatusDot tone={tone} />
          <View style={styles.texts}>
            <Text numberOfLines={1} style={look.value}>
              {state ? `${name} ·` : name}
            </Text>
            {state && (
              <Text numberOfLines={2} style={look.line}>
                {state}
              </Text>
            )}
          </View>
        </View>
        {onOpen && <PillButton small label={actionLabel} onPress={onOpen} />}
      </View>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: CARD_WIDTH, marginVertical: space.xs },
  // Without a size, Android would never load the picture that opens this area.
  closed: { position: 'absolute', width: 1, height: 1, opacity: 0 },
  line: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingLeft: space.md,
    paddingRight: space.sm,
  },
  words: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 4, paddingVertical: space.xs },
});
