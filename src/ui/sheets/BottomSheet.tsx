/*
 * Shows content in a panel at the bottom of a modal, either as a sheet attached to the edge or as
 * a card with margins. `useSheetMotion` supplies the dimming, the vertical offset and the drag
 * handlers, while `useSheetFrame` says whether the panel floats. Layout runs in two steps: the
 * modal's space is measured first, and `sheetBox` or `cardBox` then limits the panel to it.
 * Visibility stays with the parent, which has to react to `onClose`.
 */
import { type ReactNode, useState } from 'react';
import {
  Animated,
  ScrollView,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { type EdgeInsets, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { type SheetFrame, useSheetFrame } from '@/ui/layout/sheetFrame';
import { ToastsAboveCard } from '@/ui/notices/toastOffset';
import type { ThemeColors } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Backdrop } from './Backdrop';
import { KeyboardModal } from './KeyboardModal';
import { useSheetMotion } from './useSheetMotion';

type BottomSheetProps = {
  visible: boolean;
  onClose: () => void;
  /** Name for screen readers, if the sheet has no heading. */
  label?: string;
  children: ReactNode;
  contentStyle?: StyleProp<ViewStyle>;
  /**
   * False puts the children in a plain view, for content that brings its own scrolling.
   */
  scrollable?: boolean;
  showClose?: boolean;
  /** `card`: has a margin to the screen's edges and can be dragged anywhere. */
  variant?: 'sheet' | 'card';
  /** Called when a drag begins. Returning false leaves the drag to scrolled content, for example. */
  canDrag?: () => boolean;
};

export function BottomSheet({
  visible,
  onClose,
  label,
  children,
  contentStyle,
  scrollable = true,
  showClose = true,
  variant = 'sheet',
  canDrag,
}: BottomSheetProps) {
  const { colors } = useTheme();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const frame = useSheetFrame();
  // 0 until the first layout; the window's height stands in for it until then.
  const [availableHeight, setAvailableHeight] = useState(0);
  // Measured height of the panel, which tells the toasts how much they have to clear.
  const [height, setHeight] = useState(0);
  const { fade, offset, dragHandlers } = useSheetMotion({
    visible,
    distance: window.height,
    onClose,
    canDrag,
  });
  // Shared by the backdrop, the close button and the modal's close request. The keyboard is
  // dismissed before the parent hears of it. Drags get the plain `onClose`.
  const close = () => {
    keyboard.dismiss();
    onClose();
  };

  const isCard = variant === 'card';
  const box = isCard
    ? cardBox(frame, availableHeight || window.height, insets, contentStyle)
    : sheetBox(frame, availableHeight || window.height, insets, contentStyle);

  return (
    <KeyboardModal
      visible={visible}
      transparent
      animationType="none"
      accessibilityLabel={label}
      onRequestClose={close}
    >
      <View style={styles.fill} onLayout={({ nativeEvent }) => setAvailableHeight(nativeEvent.layout.height)}>
        <Animated.View style={[StyleSheet.absoluteFill, { opacity: fade }]}>
          <Backdrop onPress={close} color={dimOf(colors, isCard)} />
        </Animated.View>
        <View style={[styles.holder, frame.holder]}>
          <ToastsAboveCard isFloating={frame.floating} height={height} gap={isCard ? CARD_MARGIN : 0} />
          <Animated.View
            {...(isCard && dragHandlers)}
            onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
            style={[panelLook(colors, isCard), box, { transform: [{ translateY: offset }] }]}
          >
            {!isCard && (
              <View {...dragHandlers} style={styles.dragZone}>
                {!frame.floating && <View style={[styles.grabber, { backgroundColor: colors.border }]} />}
              </View>
            )}
            {scrollable ? (
              <ScrollView
                style={styles.scroller}
                overScrollMode="never"
                keyboardShouldPersistTaps="handled"
                showsVerticalScrollIndicator={false}
              >
                {children}
              </ScrollView>
            ) : (
              <View style={styles.content}>{children}</View>
            )}
            {showClose && <CloseButton inset={isCard || frame.floating ? 0 : insets.right} onPress={close} />}
          </Animated.View>
        </View>
      </View>
    </KeyboardModal>
  );
}

/**
 * `inset` is added to the usual 12 points. It is the right safe area for a sheet that reaches the
 * screen's edge, and 0 for a card or floating panel, which doesn't.
 */
function CloseButton({ inset, onPress }: { inset: number; onPress: () => void }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <Touchable
      rippleBorderless
      accessibilityLabel={t('common.close')}
      hitSlop={8}
      onPress={onPress}
      style={[styles.close, { right: 12 + inset }]}
    >
      <Ionicons name="close" size={20} color={colors.textDim} />
    </Touchable>
  );
}

/** Height of the page that stays visible above the sheet, in points. */
const UNCOVERED_HEIGHT = 64;
/**
 * Also the gap between a card and its toasts.
 */
const CARD_MARGIN = 12;

/**
 * A card on the light scheme dims the page less; every other combination uses the stronger shade.
 */
const dimOf = (colors: ThemeColors, isCard: boolean) =>
  isCard && colors.scheme === 'light' ? 'rgba(0,0,0,0.2)' : 'rgba(0,0,0,0.45)';

/**
 * Only a dark card takes the `surface` colour. The sheet's shadow points upwards, as its lower
 * edge meets the screen's.
 */
const panelLook = (colors: ThemeColors, isCard: boolean): ViewStyle => ({
  backgroundColor: isCard && colors.scheme === 'dark' ? colors.surface : colors.bg,
  boxShadow: isCard ? '0 6px 24px rgba(0,0,0,0.12)' : '0 -2px 12px rgba(0,0,0,0.12)',
});

/**
 * With 800 points available, a sheet grows to at most 736.
 */
function sheetBox(
  frame: SheetFrame,
  availableHeight: number,
  insets: EdgeInsets,
  contentStyle: StyleProp<ViewStyle>,
) {
  // The larger side inset goes on both sides, so the content stays centred beside a notch.
  const inset = frame.floating ? 0 : Math.max(insets.left, insets.right);
  const place: ViewStyle = {
    paddingHorizontal: space.lg + inset,
    paddingTop: space.sm,
    paddingBottom: Math.max(space.xl + 12, insets.bottom + 12),
    maxHeight: Math.max(0, availableHeight - UNCOVERED_HEIGHT),
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
  };
  // Later entries win: the caller may replace any of these values, and the frame has the last
  // word.
  return [place, contentStyle, frame.card];
}

function cardBox(
  frame: SheetFrame,
  availableHeight: number,
  insets: EdgeInsets,
  contentStyle: StyleProp<ViewStyle>,
) {
  const look: ViewStyle = { borderRadius: radius.xl, paddingHorizontal: 20, paddingVertical: 16 };
  // The frame decides the place and size of a floating card. The bottom padding is repeated after
  // it, so that the frame can't change it.
  if (frame.floating) return [look, contentStyle, frame.card, { paddingBottom: 16 }];

  const marginBottom = insets.bottom + CARD_MARGIN;
  // With 800 points available and a bottom inset of 34, the margin is 46 and the limit 690.
  const limit = Math.max(0, availableHeight - marginBottom - UNCOVERED_HEIGHT);
  // Flattened because a style may be a nested array, and the caller's limits have to be read as
  // numbers to be compared. The fallback covers a missing style.
  const { maxHeight, minHeight } = StyleSheet.flatten(contentStyle) ?? {};
  const place: ViewStyle = {
    marginLeft: insets.left + CARD_MARGIN,
    marginRight: insets.right + CARD_MARGIN,
    marginBottom,
  };
  // The limits follow `contentStyle` so that they override it. With a limit of 690, a `maxHeight`
  // of 900 becomes 690 and one of 400 stays; a percentage is replaced by 690. `minHeight` needs
  // the same cap, because it would win over `maxHeight` in layout.
  return [
    look,
    place,
    contentStyle,
    { maxHeight: typeof maxHeight === 'number' ? Math.min(maxHeight, limit) : limit },
    typeof minHeight === 'number' && { minHeight: Math.min(minHeight, limit) },
  ];
}

/**
 * The holder covers the backdrop, so `box-none` is what lets a tap beside or above the panel reach
 * it and close the sheet.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  holder: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  dragZone: { height: 34, marginBottom: 2, alignItems: 'center', justifyContent: 'center' },
  grabber: { width: 40, height: 4, borderRadius: 2, opacity: 0.7 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  // `flex: 1` has a flexBasis of 0, which would collapse a sheet that is sized by its content.
  content: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
  close: { position: 'absolute', top: 10, padding: 4, borderRadius: 14 },
});
