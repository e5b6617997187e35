/*
 * Draws the credits button under a message and the card that it opens with the cost of the reply.
 * Pressing the button measures its place in the window, and that place is both the card's position
 * and the sign that it is open. The card builds its title and lines with `creditLines`, and is
 * positioned by `placeCreditCard` once its own height is known.
 */
import { useRef, useState } from 'react';
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { announce } from '@/platform/screen/announce';
import { selectionAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { ReplyIcon } from '@/render/steps/reply-actions/ReplyIcon';
import { Touchable } from '@/ui/controls/Touchable';
import { Backdrop } from '@/ui/sheets/Backdrop';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { TurnCost } from '@/usage/credits/turnCost';
import { type Box, placeCreditCard } from './cardPlacement';
import { costTitle, creditAmount, creditLines } from './creditLines';
import { CREDIT_TEXTS } from './creditLineTexts';

type MessageCreditsProps = {
  cost: TurnCost | undefined;
  /** The cost covers the whole reply, of which this message is only a part. */
  shared: boolean;
  buttonStyle: StyleProp<ViewStyle>;
  pressedStyle: StyleProp<ViewStyle>;
};

export function MessageCredits({ cost, shared, buttonStyle, pressedStyle }: MessageCreditsProps) {
  const { colors } = useTheme();
  const { label } = useCopy(CREDIT_TEXTS);
  const button = useRef<View>(null);
  // Null means closed. An open card whose `button` is null has no place to point to, so the outer
  // and the inner null must not be mixed up.
  const [card, setCard] = useState<{ button: Box | null } | null>(null);
  const openCard = () => {
    void selectionAsync();
    // The card closes the keyboard, which moves the button. Without its place, the card opens at the bottom.
    if (keyboard.frame()) return setCard({ button: null });
    // The measurement arrives in a callback, so the card opens a moment after the press, with a
    // place that is already known. It is taken once per opening and does not follow later moves of
    // the button.
    button.current?.measureInWindow((x, y, width, height) => setCard({ button: { x, y, width, height } }));
  };

  return (
    <>
      <Touchable
        ref={button}
        hitSlop={6}
        accessibilityLabel={label}
        accessibilityState={{ expanded: card !== null }}
        onPress={openCard}
        style={({ pressed }) => [buttonStyle, pressed && pressedStyle]}
      >
        <ReplyIcon name="credits" color={card ? colors.text : colors.textDim} />
      </Touchable>
      {card && <CreditCard {...card} cost={cost} shared={shared} onClose={() => setCard(null)} />}
    </>
  );
}

type CreditCardProps = Pick<MessageCreditsProps, 'cost' | 'shared'> & {
  /**
   * In window coordinates, as the card lies in a modal that covers the window.
   */
  button: Box | null;
  onClose: () => void;
};

function CreditCard({ cost, shared, button, onClose }: CreditCardProps) {
  const { colors } = useTheme();
  const texts = useCopy(CREDIT_TEXTS);
  const language = useUiLanguage();
  const { width, height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // The height depends on the number of lines and on how they wrap, so it is known only after the
  // first layout. Until then the card is placed as if its height were 0 and kept transparent. It
  // must still be rendered, or `onLayout` would never report a height.
  const [cardHeight, setCardHeight] = useState<number | null>(null);

  const title = costTitle(cost, shared, language, texts);
  // Without a total there are no lines either, which matches the title that says there is no
  // record. A total of 0 is a number and still gets its lines.
  const lines =
    cost && typeof cost.credits === 'number'
      ? creditLines(cost, language, texts).map((line) => ({
          ...line,
          amount: creditAmount(cost, line.units, language),
        }))
      : [];
  // Reads out title and lines as one sentence, such as "This reply · 2 credits, Model 1.5, Other
  // 0.5". The token counts below a line are left out.
  const announceCosts = () =>
    announce([title, ...lines.map((line) => `${line.label} ${line.amount}`)].join(', '));

  // `onRequestClose` covers Android's back button, the backdrop a tap beside the card. Both end in
  // the same `onClose`, which unmounts the card and with it the measured height.
  return (
    <StableModal
      transparent
      animationType="fade"
      accessibilityLabel={texts.label}
      onShow={announceCosts}
      onRequestClose={onClose}
    >
      <Backdrop onPress={onClose} />
      <View
        accessibilityViewIsModal
        onLayout={({ nativeEvent }) => setCardHeight(nativeEvent.layout.height)}
        style={[
          styles.card,
          placeCreditCard(button, cardHeight ?? 0, { width, height, top, bottom }),
          { backgroundColor: pageSurfaces(colors).card, borderColor: colors.border },
          cardHeight === null && styles.unplaced,
        ]}
      >
        <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        {lines.length > 0 && <View style={[styles.rule, { backgroundColor: colors.border }]} />}
        {lines.map(({ key, label, amount, sub }) => (
          <View key={key}>
            <View style={styles.line}>
              <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
              <Text style={[styles.amount, { color: colors.text }]}>{amount}</Text>
            </View>
            {!!sub && <Text style={[styles.sub, { color: colors.textDim }]}>{sub}</Text>}
          </View>
        ))}
      </View>
    </StableModal>
  );
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    gap: 8,
    padding: 14,
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    boxShadow: '0 4px 16px rgba(0,0,0,0.14)',
  },
  unplaced: { opacity: 0 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  rule: { height: StyleSheet.hairlineWidth },
  line: { flexDirection: 'row', gap: 12 },
  label: { flex: 1, fontSize: 14, lineHeight: 20 },
  amount: { fontSize: 14, lineHeight: 20, fontVariant: ['tabular-nums'] },
  sub: { fontSize: 12, lineHeight: 16 },
});
