/*
 * Shows a bot's open tool confirmation as a card in the chat, with its details and a row of answer
 * buttons. The hook provides the question and sends the pressed decision back; a failed attempt
 * adds an error line below the buttons, which remain for another try.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AgreedText } from '@/render/AgreedText';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ToolConfirmDetails } from './ToolConfirmDetails';
import { choicesInChat } from './toolConfirmChoices';
import { useToolConfirmAnswer } from './useToolConfirmAnswer';

/** The same question from a bot. It stands below its messages. */
export function ToolConfirmCard({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { colors, ui } = useTheme();
  // While isBusy is set, every button is disabled, so a second press can't send another answer.
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId);
  // The card exists only as long as the question does; unlike the sheet, it keeps no old text.
  if (!confirm) return null;
  // The decision is also the button's key, so choicesInChat must not return the same decision
  // twice.
  return (
    <View style={[ui.card, styles.card]}>
      <AgreedText style={cardStyles(colors).title}>{confirm.title}</AgreedText>
      <ToolConfirmDetails confirm={confirm} />
      <View style={styles.choices}>
        {choicesInChat(confirm).map(({ label, decision, primary }) => (
          <PillButton
            key={decision}
            primary={primary}
            label={t(label)}
            disabled={isBusy}
            onPress={() => answer(decision)}
          />
        ))}
      </View>
      {hasFailed && <ErrorLine text={t('chat.localConfirmFailed')} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.sm },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, paddingTop: space.xs },
});
