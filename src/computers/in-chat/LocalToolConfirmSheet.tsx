import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { space } from '@/ui/theme/scales';
import { AskerLine } from './AskerLine';
import { ToolConfirmDetails } from './ToolConfirmDetails';
import { choicesFor, titleOf, wordsOf } from './toolConfirmChoices';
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
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId, visible);
  // The sheet keeps its words while it goes.
  const last = useRef(confirm);
  if (confirm) last.current = confirm;
  const shown = last.current;
  if (!shown) return null;
  const choices = choicesFor(shown);
  return (
    <ConfirmSheet
      visible={visible && confirm !== undefined}
      unasked={shown.id}
      title={titleOf(shown)}
      error={hasFailed ? t('chat.localConfirmFailed') : null}
      onClose={() => answer('deny')}
      actions={choices.map(({ label, decision, ...tone }) => ({
        ...tone,
        label: t(label),
        disabled: isBusy,
        afterReading: decision !== 'deny',
        onPress: () => answer(decision),
      }))}
    >
      <View style={styles.details}>
        <AskerLine name={askedBy} />
        <ToolConfirmDetails confirm={shown} words={wordsOf(shown, false)} choices={choices} />
      </View>
    </ConfirmSheet>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm, paddingBottom: space.md },
});
