import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { computerScreenRoute } from '../computerRoutes';
import { CARD_WIDTH } from './ComputerLiveCard';
import { handoffDoneText } from './handoffMessages';
import type { LocalHandoff } from './handoffStore';

type LocalComputerHandoffCardProps = {
  handoff: LocalHandoff;
  conversationId: string;
  /** Tells the assistant. False when that didn't go out. */
  onContinue: (text: string) => Promise<boolean>;
};

/** The assistant can't go on until the user has done something on a computer. */
export function LocalComputerHandoffCard(props: LocalComputerHandoffCardProps) {
  const { handoff, conversationId, onContinue } = props;
  const { t, i18n } = useTranslation();
  const { colors, font, ui } = useTheme();
  const router = useRouter();
  const isSendingRef = useRef(false);
  const [sending, setSending] = useState<'no' | 'now' | 'failed'>('no');
  const computer = handoff.computer || t('chat.computerUseTitle');

  const finish = async () => {
    if (isSendingRef.current) return;
    isSendingRef.current = true;
    setSending('now');
    const isSent = await onContinue(handoffDoneText(i18n.language, computer)).catch(() => false);
    isSendingRef.current = false;
    setSending(isSent ? 'no' : 'failed');
  };
  const open = () =>
    router.push(
      asHref(computerScreenRoute({ device_id: handoff.device_id, name: computer }, conversationId)),
    );
  return (
    <View style={[ui.card, styles.card]}>
      <Text style={font.bodyStrong}>{`${t('browser.needYou')} · ${computer}`}</Text>
      {handoff.reason !== '' && <Text style={[font.label, { color: colors.textDim }]}>{handoff.reason}</Text>}
      <View style={styles.choices}>
        <PillButton
          primary
          label={t('browser.handoffDone')}
          disabled={sending === 'now'}
          onPress={() => void finish()}
        />
        {handoff.device_id !== '' && <PillButton label={t('chat.computerUseOpen')} onPress={open} />}
      </View>
      {sending === 'failed' && <ErrorLine text={t('common.retry')} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: CARD_WIDTH, gap: space.sm },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, paddingTop: space.xs },
});
