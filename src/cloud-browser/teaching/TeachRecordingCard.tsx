/*
 * Shows how a recording is going and lets the user end it, either as a card or as a small pill.
 * `useTeachSession` turns the reported recording into its current state, and texts and buttons
 * follow from that state. A stop changes the state, which in turn removes the buttons.
 */
import { StyleSheet, View } from 'react-native';
import type { BrowserTeach } from '@/api/endpoints/devices/cloudBrowser';
import { StatusDot } from '@/computers/page-chrome/StatusDot';
import { type Translate, useTranslation } from '@/i18n/translation';
import { CardFrame } from '@/render/cards/CardFrame';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { floatingLook } from '@/ui/header/headerDisc';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { teachRecording, useTeachSession } from './browserTeach';

/**
 * A status without a translation of its own gets the general title, as does a missing one.
 */
const statusText = (t: Translate, { status }: BrowserTeach) =>
  t(`teachTask.${status ?? ''}`, { defaultValue: t('teachTask.title') });

type TeachRecordingCardProps = {
  recording: BrowserTeach;
  /** A small pill for the page of the browser. It disappears when the recording ends. */
  compact?: boolean;
};

export function TeachRecordingCard({ recording, compact = false }: TeachRecordingCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // `recording` is only the starting point. Draw from `session`, which also reflects polls and the
  // answer to a stop.
  const { session, busy, error, stop } = useTeachSession(recording);
  const look = cardStyles(colors);
  // False for "drafting" too: that state is still polled, but there is nothing left to stop.
  const isRecording = teachRecording(session);
  // Shared by both layouts. It keeps what was recorded, whereas the cancel button of the full card
  // discards it.
  const doneButton = (
    <PillButton
      small
      primary
      label={t('common.done')}
      disabled={busy}
      onPress={() => stop({ discard: false })}
    />
  );
  // Once the recording has ended this returns false, which draws nothing. If a stop fails, the
  // session is still "recording", so the pill stays and shows the error in place of its text.
  if (compact) {
    return (
      isRecording && (
        <View style={[styles.pill, floatingLook(colors)]}>
          <StatusDot tone="working" />
          <Text numberOfLines={2} accessibilityLiveRegion="polite" style={[look.line, styles.words]}>
            {error ?? t('teachTask.recording')}
          </Text>
          {doneButton}
        </View>
      )
    );
  }
  // The full card remains after the end and then shows the status. Its error has a separate line,
  // so the text above stays readable.
  return (
    <CardFrame style={styles.card}>
      <View style={look.row}>
        <Text accessibilityLiveRegion="polite" style={[look.value, styles.words, styles.fill]}>
          {isRecording ? t('teachTask.recordingHint') : statusText(t, session)}
        </Text>
      </View>
      {isRecording && (
        <View style={styles.actions}>
          <PillButton
            small
            quiet
            label={t('common.cancel')}
            disabled={busy}
            onPress={() => stop({ discard: true })}
          />
          {doneButton}
        </View>
      )}
      <ErrorLine text={error} style={styles.error} />
    </CardFrame>
  );
}

/**
 * `words` may shrink, so that long text wraps instead of pushing the button out of the pill.
 */
const styles = StyleSheet.create({
  card: { maxWidth: 420 },
  words: { flexShrink: 1 },
  fill: { flex: 1 },
  actions: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: space.sm,
    paddingHorizontal: space.md,
    paddingBottom: space.md,
  },
  error: { marginHorizontal: space.md },
  pill: {
    flexShrink: 1,
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    borderRadius: 20,
    paddingLeft: space.md,
    paddingRight: 5,
  },
});
