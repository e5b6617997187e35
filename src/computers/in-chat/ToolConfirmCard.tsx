import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { allInSight } from '@/lib/unseenSigns';
import { AgreedText } from '@/render/AgreedText';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { ReadToEnd } from '@/ui/controls/ReadToEnd';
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
  const [unread, setUnread] = useState<string | null>(null);
  if (!confirm) return null;
  const { computer, target, kind, detail } = confirm;
  const draft = draftOf(confirm);
  const isRead = unread !== confirm.id;
  return (
    <View style={[ui.card, styles.card]}>
      <Text style={look.title}>{allInSight(confirm.title) || titleOf(confirm)}</Text>
      {computer && <Text style={look.line}>{t('chat.localConfirmOn', { computer })}</Text>}
      {/* The answers stay near, however long it is, and its beginning is seen first. */}
      <ReadToEnd
        key={confirm.id}
        isRead={isRead}
        onRead={(isSeen) => setUnread(isSeen ? null : confirm.id)}
        nestedScrollEnabled
        contentContainerStyle={styles.card}
        style={styles.asked}
      >
        {target !== '' && (
          <AgreedText isCommand style={look.line}>
            {target}
          </AgreedText>
        )}
        {draft?.to && <AgreedText style={look.line}>{draft.to}</AgreedText>}
        {draft?.subject && <AgreedText style={look.title}>{draft.subject}</AgreedText>}
        {draft?.body && <AgreedText style={[font.body, styles.body]}>{draft.body}</AgreedText>}
        {kind !== 'action' && detail !== '' && (
          <AgreedText isCommand style={look.line}>
            {detail}
          </AgreedText>
        )}
      </ReadToEnd>
      <View style={styles.choices}>
        {choicesInChat(confirm).map(({ label, decision, primary }) => (
          <PillButton
            key={decision}
            primary={primary}
            label={t(label)}
            disabled={isBusy || (!isRead && decision !== 'deny')}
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
  asked: { maxHeight: 300, flexGrow: 0 },
  body: { lineHeight: 25 },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, paddingTop: space.xs },
});
