/*
 * Builds a dialog that asks for a decision, from a title, a scrolling body, an error line and a
 * row or column of buttons. The actions come from the props or are made up here as a Cancel and
 * confirm pair. Their labels and the card's width decide between row and column, then `buttonsOf`
 * sorts them and gives them their tones for `DialogButtons`. Visibility, the tick and the error
 * belong to the parent, which must change them in the callbacks.
 */
import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PressArea } from '@/ui/controls/PressArea';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { Text } from '@/ui/text/Text';
import { TextScroll } from '@/ui/text/TextScroll';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { labelsFitPair } from './buttonFit';
import { type DialogButton, DialogButtons } from './DialogButtons';
import { DialogCard } from './DialogCard';
import { DialogText, DialogTitle } from './DialogTexts';
import { useFloatingCardWidth } from './floatingCard';

/**
 * `primary` decides the place and the first focus, `destructive` only the tone. A button that is
 * `busy` can't be pressed either.
 */
export type ConfirmAction = {
  label: string;
  onPress: () => void;
  primary?: boolean;
  destructive?: boolean;
  disabled?: boolean;
  busy?: boolean;
};

type ConfirmCheck = { checked: boolean; onChange: (checked: boolean) => void; label: string };

type ConfirmSheetProps = {
  visible: boolean;
  title?: string;
  message?: string;
  messageLines?: number;
  check?: ConfirmCheck;
  onClose: () => void;
  children?: ReactNode;
  /**
   * Shown between the body and the buttons, outside the scrolling part, so it doesn't scroll away
   * with a long text.
   */
  error?: string | null;
  /**
   * Limits the scrolling part, not the whole card.
   */
  bodyMaxHeight?: number;
  /** Buttons below each other. By default only if they don't fit side by side. */
  stack?: boolean;
  /** A tap beside the dialog doesn't close it. */
  needsAnswer?: boolean;
  /** Labels that the buttons may get later. The layout leaves room for these labels, and so doesn't jump. */
  fitLabels?: readonly string[];
} & (
  | { confirmLabel: string; onConfirm: () => void; destructive?: boolean; actions?: undefined }
  /** Replace the Cancel and confirm buttons. An action must close the sheet itself. */
  | { actions: readonly ConfirmAction[] }
);

export function ConfirmSheet(props: ConfirmSheetProps) {
  // The remaining props are read from `props`, because `confirmLabel` and `onConfirm` exist in one
  // half of the union only, and TypeScript narrows to it by checking `props.actions`.
  const { visible, title, message, messageLines, check, onClose, children, bodyMaxHeight } = props;
  const { t } = useTranslation();
  const frame = useSheetFrame(children ? 480 : 400);
  const cardWidth = useFloatingCardWidth(frame);
  const fontFactor = useFontFactor();
  // Goes to the first primary button. With `children`, the card isn't told to focus it.
  const primaryButton = useRef<View>(null);

  // Without `actions`, the confirm button counts as destructive unless the parent passes
  // `destructive={false}`.
  const actions = props.actions ?? [
    { label: t('menu.cancel'), onPress: onClose },
    {
      label: props.confirmLabel,
      primary: true,
      destructive: props.destructive ?? true,
      // Closes first, so that whatever `onConfirm` sets in the parent comes after the changes made
      // by `onClose` and isn't overwritten by them.
      onPress: () => {
        onClose();
        props.onConfirm();
      },
    },
  ];
  const labels = [...actions.map((action) => action.label), ...(props.fitLabels ?? [])];
  // An explicit `stack` wins, even if false. Otherwise three actions always go below each other,
  // and two only if a label is too wide: on a card of 370 points with font factor 1, a label has
  // 128 points, so 14 Latin letters (126) fit and 15 (135) don't.
  const stacked = props.stack ?? (actions.length > 2 || !labelsFitPair(labels, cardWidth, fontFactor));

  return (
    <DialogCard
      visible={visible}
      onClose={onClose}
      frame={frame}
      label={title || message}
      firstFocus={children ? undefined : primaryButton}
      needsAnswer={props.needsAnswer}
    >
      <DialogTitle tight={!!message}>{title}</DialogTitle>
      {!!(message || check || children) && (
        <TextScroll
          style={[styles.body, { maxHeight: bodyMaxHeight }]}
          overScrollMode="never"
          keyboardShouldPersistTaps="handled"
        >
          <DialogText lines={messageLines} style={styles.message}>
            {message}
          </DialogText>
          {check && <TickBox {...check} />}
          {children}
        </TextScroll>
      )}
      <ErrorLine text={props.error} />
      <DialogButtons buttons={buttonsOf(actions, stacked, primaryButton)} stacked={stacked} />
    </DialogCard>
  );
}

/**
 * The main button comes last in a row but first in a column: Cancel and Delete stay in this order
 * side by side, and become Delete, Cancel when stacked. Within each group, the given order stays.
 */
function buttonsOf(actions: readonly ConfirmAction[], stacked: boolean, primaryButton: DialogButton['ref']) {
  // Just one button may get the ref, because several would overwrite each other's value in it.
  // Without a primary action, the ref stays null.
  const firstPrimary = actions.find((action) => action.primary);
  // Destructive beats primary for the tone, but an action that is both still takes the primary
  // place.
  const toButton = (action: ConfirmAction): DialogButton => ({
    ...action,
    tone: action.destructive ? 'destructive' : action.primary ? 'primary' : 'plain',
    ref: action === firstPrimary ? primaryButton : undefined,
  });
  const primary = actions.filter((action) => action.primary).map(toButton);
  const others = actions.filter((action) => !action.primary).map(toButton);
  return stacked ? [...primary, ...others] : [...others, ...primary];
}

/**
 * Keeps no state: `onChange` gets the opposite of `checked`, and the tick changes when the parent
 * passes the new value back.
 */
function TickBox({ checked, onChange, label }: ConfirmCheck) {
  const { colors } = useTheme();
  const box = checked
    ? { backgroundColor: colors.ink, borderColor: colors.ink }
    : { borderColor: colors.textDim };
  return (
    <PressArea
      accessibilityRole="checkbox"
      accessibilityState={{ checked }}
      accessibilityLabel={label}
      hitSlop={12}
      onPress={() => onChange(!checked)}
      style={styles.check}
    >
      <View style={[styles.box, box]}>
        {checked && <Ionicons name="checkmark" size={15} color={colors.onInk} />}
      </View>
      <Text style={[styles.checkLabel, { color: colors.text }]}>{label}</Text>
    </PressArea>
  );
}

/**
 * The body takes no more height than its content, and is the part that shrinks when the card
 * reaches its maximum height, so the title and buttons stay visible.
 */
const styles = StyleSheet.create({
  // A margin, because padding would scroll with the content.
  body: { flexGrow: 0, flexShrink: 1, marginBottom: 8 },
  message: { marginBottom: 12 },
  check: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: 9,
    marginBottom: 10,
  },
  box: {
    width: 20,
    height: 20,
    borderRadius: 6,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  checkLabel: { flexShrink: 1, fontSize: 14 },
});
