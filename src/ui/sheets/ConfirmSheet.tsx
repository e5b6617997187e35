import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PressArea } from '@/ui/controls/PressArea';
import { ReadToEnd } from '@/ui/controls/ReadToEnd';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { labelsFitPair } from './buttonFit';
import { type DialogButton, DialogButtons } from './DialogButtons';
import { DialogCard } from './DialogCard';
import { DialogText, DialogTitle } from './DialogTexts';
import { useFloatingCardMaxHeight, useFloatingCardWidth } from './floatingCard';

/** Of a card with a long title, a few lines of text and three answers. */
const ROOM_FOR_ALL = 520;

export type ConfirmAction = {
  label: string;
  onPress: () => void;
  primary?: boolean;
  destructive?: boolean;
  disabled?: boolean;
  busy?: boolean;
  /** Not before the end of what is asked was on screen. */
  afterReading?: boolean;
};

export type ConfirmCheck = { checked: boolean; onChange: (checked: boolean) => void; label: string };

export type ConfirmSheetProps = {
  visible: boolean;
  title?: string;
  message?: string;
  messageLines?: number;
  check?: ConfirmCheck;
  /** Asked to close; the owner hides the sheet. */
  onClose: () => void;
  children?: ReactNode;
  /** Why the last try failed: always in sight, however long the form is. */
  error?: string | null;
  /** What stands between the title and the buttons scrolls when it is higher. */
  bodyMaxHeight?: number;
  stack?: boolean;
  /** Names what it has come up with by itself, without anybody having asked for a question. */
  unasked?: string | null;
  /** A tap beside the card is no answer. */
  needsAnswer?: boolean;
  /** Labels that the buttons may change to: they must not jump then. */
  fitLabels?: readonly string[];
} & (
  | { confirmLabel: string; onConfirm: () => void; destructive?: boolean; actions?: undefined }
  /** In place of Cancel and the confirm button. They close nothing by themselves. */
  | { actions: readonly ConfirmAction[] }
);

/** A question with Cancel and a confirm button, or a small form or notice with actions of its own. */
export function ConfirmSheet(props: ConfirmSheetProps) {
  const { visible, title, message, messageLines, check, onClose, children, bodyMaxHeight } = props;
  const { t } = useTranslation();
  const frame = useSheetFrame(children ? 480 : 400);
  const cardWidth = useFloatingCardWidth(frame);
  const fontFactor = useFontFactor();
  const hasRoom = useFloatingCardMaxHeight() >= ROOM_FOR_ALL * fontFactor;
  const main = useRef<View>(null);
  const [isRead, setRead] = useState(true);

  const actions = props.actions ?? [
    { label: t('menu.cancel'), onPress: onClose },
    {
      label: props.confirmLabel,
      primary: true,
      destructive: props.destructive ?? true,
      onPress: () => {
        onClose();
        props.onConfirm();
      },
    },
  ];
  const labels = [...actions.map((action) => action.label), ...(props.fitLabels ?? [])];
  const stacked = props.stack ?? (actions.length > 2 || !labelsFitPair(labels, cardWidth, fontFactor));

  const isToRead = actions.some((action) => action.afterReading);
  // On a phone that lies on its side nothing would be left of the text: the answers stand at its end.
  const isOneText = isToRead && !hasRoom;
  const asReady = (action: ConfirmAction): ConfirmAction => ({
    ...action,
    // Below the text, who sees a button has come past its end.
    disabled: action.disabled || (action.afterReading && !isRead && !isOneText),
  });
  const heading = <DialogTitle close={!!message}>{title}</DialogTitle>;
  const answers = (
    <>
      <ErrorLine text={props.error} />
      <DialogButtons buttons={buttonsOf(actions.map(asReady), stacked, main)} stacked={stacked} />
    </>
  );

  return (
    <DialogCard
      visible={visible}
      onClose={onClose}
      frame={frame}
      label={title || message}
      firstFocus={children ? undefined : main}
      unasked={props.unasked}
      needsAnswer={props.needsAnswer}
    >
      {!isOneText && heading}
      {!!(message || check || children) && (
        <ReadToEnd
          key={props.unasked}
          isRead={isRead || !isToRead}
          onRead={setRead}
          style={[styles.body, isOneText ? styles.whole : { maxHeight: bodyMaxHeight }]}
          overScrollMode="never"
          keyboardShouldPersistTaps="handled"
        >
          {isOneText && heading}
          <DialogText lines={messageLines} style={styles.message}>
            {message}
          </DialogText>
          {check && <TickBox {...check} />}
          {children}
          {isOneText && answers}
        </ReadToEnd>
      )}
      {!isOneText && answers}
    </DialogCard>
  );
}

/** The main action stands where the thumb is: at the right of a pair, on top of a stack. */
function buttonsOf(actions: readonly ConfirmAction[], stacked: boolean, main: DialogButton['ref']) {
  const first = actions.find((action) => action.primary);
  const toButton = (action: ConfirmAction): DialogButton => ({
    ...action,
    tone: action.destructive ? 'destructive' : action.primary ? 'primary' : 'plain',
    ref: action === first ? main : undefined,
  });
  const primary = actions.filter((action) => action.primary).map(toButton);
  const others = actions.filter((action) => !action.primary).map(toButton);
  return stacked ? [...primary, ...others] : [...others, ...primary];
}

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

const styles = StyleSheet.create({
  // The space below stays when the body scrolls.
  body: { flexGrow: 0, flexShrink: 1, marginBottom: 8 },
  whole: { marginBottom: 0 },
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
