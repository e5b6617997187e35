import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { cardStyles } from '@/render/cards/cardStyles';
import { ExactText } from '@/render/ExactText';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ApprovalDetails } from './ApprovalDetails';
import { choicesInChat } from './approvalChoices';
import { useApprovalAnswer } from './useApprovalAnswer';

/** Asks in the chat before the assistant does something. */
export function ApprovalCard({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { colors, ui } = useTheme();
  const { approval, canAnswer, hasFailed, answer } = useApprovalAnswer(conversationId);
  if (!approval) return null;
  return (
    <View style={[ui.card, styles.card]}>
      <ExactText style={cardStyles(colors).title}>{approval.title}</ExactText>
      <ApprovalDetails approval={approval} />
      <View style={styles.choices}>
        {choicesInChat(approval).map(({ label, decision, primary }) => (
          <PillButton
            key={decision}
            primary={primary}
            label={t(label)}
            disabled={!canAnswer}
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
