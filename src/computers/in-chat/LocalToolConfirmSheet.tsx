/*
 * Puts a pending tool confirmation to the user in a sheet and sends back the choice they make. The
 * hook supplies the conversation's open question, the busy and failed flags and the answer
 * function, while choicesFor turns the question into buttons. Closing the sheet without choosing
 * answers 'deny'.
 */
import { useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { agreedText } from '@/render/AgreedText';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { space } from '@/ui/theme/scales';
import { AskerLine } from './AskerLine';
import { ToolConfirmDetails } from './ToolConfirmDetails';
import { choicesFor, titleOfKind } from './toolConfirmChoices';
import { useToolConfirmAnswer } from './useToolConfirmAnswer';

type LocalToolConfirmSheetProps = {
  conversationId: string;
  visible: boolean;
  /** Somebody else in the chat. */
  askedBy?: string;
};

/** Asks before the assistant does something on the user's own computer. */
export function LocalToolConfirmSheet({ conversationId, visible, askedBy }: LocalToolConfirmSheetProps) {
  const { t } = useTranslation();
  // The body may take 36% of the window height but at most 300: a height of 800 gives 288, a
  // height of 900 gives 300.
  const { height } = useWindowDimensions();
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId);
  // The sheet keeps its words while it slides away.
  const last = useRef(confirm);
  // An answered question becomes undefined here, and the ref then still holds the previous one for
  // the closing animation.
  if (confirm) last.current = confirm;
  const shown = last.current;
  // Nothing is drawn until the first question arrives. After that the sheet stays mounted, and
  // only its visible flag hides it.
  if (!shown) return null;
  const title = titleOfKind(shown.kind);
  return (
    <ConfirmSheet
      visible={visible && confirm !== undefined}
      title={title ? t(title) : agreedText(shown.title)}
      bodyMaxHeight={Math.min(300, 0.36 * height)}
      error={hasFailed ? t('chat.localConfirmFailed') : null}
      onClose={() => answer('deny')}
      actions={choicesFor(shown).map(({ label, decision, ...tone }) => ({
        ...tone,
        label: t(label),
        disabled: isBusy,
        onPress: () => answer(decision),
      }))}
    >
      <View style={styles.details}>
        <AskerLine name={askedBy} />
        <ToolConfirmDetails confirm={shown} />
      </View>
    </ConfirmSheet>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm, paddingBottom: space.md },
});
