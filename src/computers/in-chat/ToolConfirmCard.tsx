import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { choicesInChat, draftOf, titleOf } from './toolConfirmChoices';
import { useToolConfirmAnswer } from './useToolConfirmAnswer';

/** The same question from a bot. It stands below its messages. */
export function ToolConfirmCard({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { colors, font, ui } = useTheme();
  const look = cardStyles(colors);
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId);
  if (!confirm) return null;
  const { computer, target, kind, detail } = confirm;
  const draft = draftOf(confirm);
  return (
    <View style={[ui.card, styles.card]}>
      <Text style={look.title}>{confirm.title || titleOf(confirm)}</Text>
      {computer && <Text style={look.line}>{t('chat.localConfirmOn', { computer })}</Text>}
      {target !== '' && (
        <Text selectable style={look.line}>
          {target}
        </Text>
      )}
      {draft?.to && <Text style={look.line}>{draft.to}</Text>}
      {draft?.subject && <Text style={look.title}>{draft.subject}</Text>}
      {draft?.body && (
        <Text selectable style={[font.body, styles.body]}>
          {draft.body}
        </Text>
      )}
      {kind !== 'action' && detail !== '' && (
        // The answers stay near, however long the change is.
        <ScrollView nestedScrollEnabled style={styles.detail}>
          <Text selectable style={look.line}>
            {detail}
          </Text>
        </ScrollView>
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
  detail: { maxHeight: 240, flexGrow: 0 },
  body: { lineHeight: 25 },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, paddingTop: space.xs },
});
