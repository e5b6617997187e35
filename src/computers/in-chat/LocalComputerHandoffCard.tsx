import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { AssistantWords } from '@/render/AssistantWords';
import { CardFrame } from '@/render/cards/CardFrame';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { useAttempt } from '@/ui/controls/useAttempt';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { computerScreenRoute } from '../computerRoutes';
import { CARD_WIDTH } from './ComputerLiveCard';
import type { LocalHandoff } from './handoffStore';

type LocalComputerHandoffCardProps = {
  handoff: LocalHandoff;
  conversationId: string;
  /** The message that the user is done is on its way to the assistant. */
  isDoneSent: boolean;
  /** Sends that message. Resolves to false if that failed. */
  onContinue: () => Promise<boolean>;
};

export function LocalComputerHandoffCard(props: LocalComputerHandoffCardProps) {
  const { handoff, conversationId, isDoneSent, onContinue } = props;
  const { device_id, reason } = handoff;
  const { t } = useTranslation();
  const look = cardStyles(useTheme().colors);
  const { busy, error, attempt } = useAttempt(() => t('common.retry'));
  const name = handoff.computer || t('chat.computerUseTitle');
  const finish = () =>
    attempt(async () => {
      if (!(await onContinue())) throw new Error('The assistant was not told');
    });
  return (
    <CardFrame style={styles.card}>
      <View style={look.body}>
        <Text style={look.title}>{`${t('browser.needYou')} · ${name}`}</Text>
        {reason !== '' && <AssistantWords>{reason}</AssistantWords>}
        <View style={styles.choices}>
          <PillButton
            primary
            label={t('browser.handoffDone')}
            disabled={busy || isDoneSent}
            onPress={() => void finish()}
          />
          {device_id !== '' && (
            <PillButton
              label={t('chat.computerUseOpen')}
              onPress={() => pushPage(computerScreenRoute({ device_id, name }, conversationId))}
            />
          )}
        </View>
        <ErrorLine text={error} style={styles.error} />
      </View>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: CARD_WIDTH, marginVertical: space.xs },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, paddingTop: space.sm },
  error: { marginBottom: 0 },
});
