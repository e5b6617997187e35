import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { choicesInChat, draftOf } from './toolConfirmChoices';
import { useToolConfirmAnswer } from './useToolConfirmAnswer';

/** The same question from a bot. It stands below its messages. */
export function ToolConfirmCard({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { colors, font, ui } = useTheme();
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId);
  if (!confirm) return null;
  const { title, computer, target, kind, detail } = confirm;
  const draft = draftOf(confirm);
  const dim = [font.label, { color: colors.textDim }];
  return (
    <View style={[ui.card, styles.card]}>
      {title !== '' && <Text style={font.bodyStrong}>{title}</Text>}
      {computer && <Text style={dim}>{t('chat.localConfirmOn', { computer })}</Text>}
      {target !== '' && (
        <Text selectable style={dim}>
          {target}
        </Text>
      )}
      {draft?.to && <Text style={dim}>{draft.to}</Text>}
      {draft?.subject && <Text style={font.bodyStrong}>{draft.subject}</Text>}
      {draft?.body && (
        <Text selectable style={font.body}>
          {draft.body}
        </Text>
      )}
      {kind !== 'action' && detail !== '' && (
        <Text selectable style={dim}>
          {detail}
        </Text>
      )}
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
