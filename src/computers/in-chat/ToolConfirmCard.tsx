import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { ReadInChat } from '@/ui/controls/ReadInChat';
import { AnswersOnceRead } from '@/ui/controls/unread';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ToolConfirmDetails } from './ToolConfirmDetails';
import { choicesInChat, titleOf, wordsOf } from './toolConfirmChoices';
import { useToolConfirmAnswer } from './useToolConfirmAnswer';

/** The same question from a bot. It stands below its messages. */
export function ToolConfirmCard({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const { colors, ui } = useTheme();
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId);
  const [unread, setUnread] = useState<string | null>(null);
  if (!confirm) return null;
  const choices = choicesInChat(confirm);
  const isRead = unread !== confirm.id;
  return (
    <View style={[ui.card, styles.card]}>
      <Text style={cardStyles(colors).title}>{titleOf(confirm)}</Text>
      {/* The answers stay near, however long it is, and its beginning is seen first. */}
      <ReadInChat key={confirm.id} isRead={isRead} onRead={(isSeen) => setUnread(isSeen ? null : confirm.id)}>
        <ToolConfirmDetails confirm={confirm} words={wordsOf(confirm, true)} choices={choices} />
      </ReadInChat>
      <AnswersOnceRead question={confirm.id}>
        <View style={styles.choices}>
          {choices.map(({ label, decision, primary }) => (
            <PillButton
              key={decision}
              primary={primary}
              label={t(label)}
              disabled={isBusy || (!isRead && decision !== 'deny')}
              onPress={() => answer(decision)}
            />
          ))}
        </View>
      </AnswersOnceRead>
      {hasFailed && <ErrorLine text={t('chat.localConfirmFailed')} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.sm },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, paddingTop: space.xs },
});
