/*
 * Chooses the one control, or pair of controls, that fits the end of the composer at the moment.
 * SendArea checks the chat's state from the most pressing case down and returns at the first
 * match: files in process, a waiting message, a reply to stop, a call to start, and at last the
 * send button. The order of these checks decides what the user sees.
 */
import { StyleSheet, View } from 'react-native';
import { useHasContent } from '@/chat/draft/composerText';
import { useMayStop } from '@/chat/replies/mayStop';
import { send } from '@/chat/sending/send';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { useProcessing } from '@/chat/state/processingFiles';
import { useIsLive } from '@/chat/state/run';
import { cancelSendWait } from '@/chat/state/sendingState';
import { type CallOffers, useCallOffers } from '@/chat/voice/callOffers';
import { useCallPlace } from '@/chat/voice/callPlace';
import { startOrShowCall } from '@/chat/voice/startCall';
import { ComposerSendButton } from '@/composer/controls/ComposerButtons';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ComposerVoiceCallButton } from '@/voice/call/ComposerVoiceCallButton';
import { VOICE_COPY } from '@/voice/call/voiceCopy';
import { StopButton } from './StopButton';

/** One place for sending, stopping a reply, starting a call, and cancelling a message that waits. */
export function SendArea() {
  const chat = useChat();
  const { t } = useTranslation();
  const isLive = useIsLive(chat);
  // Stopping needs both the permission and a running reply.
  const canStop = useMayStop(chat) && isLive;
  const hasContent = useHasContent(chat);
  const regenerating = chat.regenerating.use();
  const processing = useProcessing(chat);
  const waitsFor = chat.sendWaitsFor.use();
  const mayOnlyRead = chat.memberRole.use((role) => role === 'viewer');
  const offers = useCallOffers();

  // Processing files can't be cancelled from here, so the button gets no handler. The early
  // returns start only now because React needs the hooks above to run on every render.
  if (processing) return <BusyButton label={t('chat.processingFiles')} />;
  if (waitsFor) {
    const label = t(waitsFor === 'chat' ? 'chat.waitChatReadyA11y' : 'chat.waitUploadsA11y');
    return <BusyButton label={label} onPress={() => cancelSendWait(chat)} />;
  }
  // With an empty composer, stop takes the whole place. Once there is something to send, it moves
  // beside the send button in grey.
  if (canStop && !hasContent) return <StopButton />;
  if (!hasContent && offers.voice) return <CallButton offers={offers} />;
  // This also covers an empty composer where no voice call is offered: the send button shows but
  // is disabled. Regenerating a reply or being a viewer disables it too, whatever has been typed.
  return (
    <View style={styles.area}>
      {canStop && <StopButton isSecondary />}
      <ComposerSendButton
        accessibilityLabel={t('chat.sendA11y')}
        enabled={hasContent && !regenerating && !mayOnlyRead}
        onPress={() => void send(chat)}
      />
    </View>
  );
}

function CallButton({ offers }: { offers: CallOffers }) {
  const chat = useChat();
  const copy = useCopy(VOICE_COPY);
  // A new chat can't start a call, but the button still works there when a call runs elsewhere, as
  // it then leads back to that call.
  const isNew = chat.conversationId.use((id) => id === NEW_CHAT);
  const isElsewhere = useCallPlace(chat) === 'elsewhere';
  return (
    <ComposerVoiceCallButton
      accessibilityLabel={isElsewhere ? copy.backToCall : copy.start}
      disabled={isNew && !isElsewhere}
      onPress={() => startOrShowCall(chat, offers)}
    />
  );
}

/**
 * Without `onPress` it only shows progress: touches are off and screen readers hear it as busy and
 * disabled.
 */
function BusyButton({ label, onPress }: { label: string; onPress?: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityState={{ busy: true, disabled: !onPress }}
      disabled={!onPress}
      hitSlop={5}
      onPress={onPress}
      style={createChatLayoutStyles(colors).sendCircle}
    >
      <Spinner color={colors.bg} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  area: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
});
