import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { requestAiDataConsent } from '@/api/request/gates/gateRequesters';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { picking } from '@/composer/attachments/pickerAccess';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { pickSound } from '@/platform/files/systemPickers';
import { AccountButton } from '@/ui/controls/AccountButton';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { LineInput } from '@/ui/forms/LineInput';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { CLONE_COPY } from '../cloning/cloneCopy';
import { RecordingTime } from '../cloning/RecordingTime';
import { useKeptSample, type VoiceSample } from '../cloning/useKeptSample';
import { useSampleRecording } from '../cloning/useSampleRecording';
import { LIBRARY_COPY } from './libraryCopy';
import type { VoiceLibrary } from './useVoiceLibrary';

/**
 * Identifies this file picker: if Android ends the app while the picker is open, the file still arrives here after
 * the restart.
 */
const SAMPLE_PICKER = 'voice-library';

const MIN_SECONDS = 3;
const MAX_NAME_LENGTH = 40;

/** Collapsing the form doesn't stop a recording or an upload. */
export function CloneForm({ library: { cloning, clone } }: { library: VoiceLibrary }) {
  const { colors, ui } = useTheme();
  const { t } = useTranslation();
  const copy = useCopy(LIBRARY_COPY);
  const { inCall, submit } = useCopy(CLONE_COPY);
  const toast = useToast();
  const [isOpen, setOpen] = useState(false);
  const [typed, setName] = useKeptText('voice-library-name');
  const name = typed ?? '';
  /** A sample whose upload failed, or that was cut short. The user decides whether to send it. */
  const [unsentSample, setUnsentSample] = useKeptSample('voice-library-sample');
  const [hasFailed, setFailed] = useState(false);
  useHoldAppUpdates(unsentSample !== null);
  const recording = useSampleRecording({
    isInFront: useIsFocused(),
    onRecorded(uri, seconds, wasInterrupted) {
      if (!uri || seconds < MIN_SECONDS) toast.show(copy.tooShort, 'error');
      else if (wasInterrupted) return setUnsentSample({ uri, seconds });
      else void send({ uri, seconds });
    },
    onFailure: (reason) => toast.show(reason === 'inCall' ? inCall : copy.fail, 'error'),
  });

  useLostPick(SAMPLE_PICKER, ([file]) => {
    if (!file) return;
    void setUnsentSample({ uri: file.uri, seconds: 0 });
    setOpen(true);
  });

  async function send(sample: VoiceSample) {
    const isDone = await clone(sample.uri, name);
    setFailed(!isDone);
    await setUnsentSample(isDone ? null : sample);
    if (!isDone) return;
    setName(null);
    setOpen(false);
  }
  async function record() {
    if (await requestAiDataConsent()) void recording.startRecording();
  }
  async function pickUpload() {
    if (!(await requestAiDataConsent())) return;
    try {
      const file = await pickFor(SAMPLE_PICKER, () => picking(() => pickSound({ inVideos: false })));
      if (file) void send({ uri: file.uri, seconds: 0 });
    } catch {
      toast.show(copy.fail, 'error');
    }
  }

  function formContent() {
    if (!isOpen) return <Text style={[styles.hint, { color: colors.textDim }]}>{copy.cloneCaption}</Text>;
    if (cloning) {
      return (
        <View style={styles.busy}>
          <Spinner />
          <Text style={[styles.hint, { color: colors.textDim }]}>{copy.busy}</Text>
        </View>
      );
    }
    if (recording.phase === 'recording' || recording.phase === 'stopping') {
      return (
        <>
          <RecordingTime seconds={recording.elapsed} />
          <AccountButton
            secondary
            label={copy.stop}
            loading={recording.phase === 'stopping'}
            onPress={recording.stopRecording}
          />
          <Text style={[styles.hint, { color: colors.textDim }]}>{copy.recHint}</Text>
        </>
      );
    }
    return (
      <>
        <LineInput
          value={name}
          onChangeText={setName}
          maxLength={MAX_NAME_LENGTH}
          placeholder={copy.newName}
          accessibilityLabel={copy.newName}
          style={[styles.name, { borderColor: colors.border, backgroundColor: colors.bg }]}
        />
        <View style={styles.row}>
          <PillButton primary label={copy.record} loading={recording.phase === 'starting'} onPress={record} />
          <PillButton label={copy.upload} onPress={pickUpload} />
          {unsentSample && (
            <PillButton
              label={hasFailed ? t('common.retry') : submit}
              onPress={() => void send(unsentSample)}
            />
          )}
          <PillButton quiet label={copy.collapse} onPress={() => setOpen(false)} />
        </View>
      </>
    );
  }
  return (
    <View style={[ui.card, pageCard(colors), styles.card]}>
      <AccountButton secondary={isOpen} label={copy.cloneBtn} onPress={() => setOpen(!isOpen)} />
      {formContent()}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, gap: 12 },
  hint: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
  busy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  name: { paddingHorizontal: 12, borderRadius: radius.md, borderWidth: StyleSheet.hairlineWidth },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
