import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/auth/AuthProvider';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { useKeptFile } from '@/composer/drafts/useKeptFile';
import { useKeptText } from '@/composer/drafts/useKeptText';
import type { PickedFile } from '@/files/pickedFile';
import { useCopy } from '@/i18n/useCopy';
import { useIsMounted } from '@/lib/useIsMounted';
import { notificationAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { LineInput } from '@/ui/forms/LineInput';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { SheetHeader, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { voiceCallErrorText } from '../voices/voiceErrorText';
import type { VoiceCallClone } from '../voices/voiceList';
import { invalidateVoiceCallVoices } from '../voices/voiceListQuery';
import { CLONE_COPY } from './cloneCopy';
import { isTooLarge, pickCloneFile } from './cloneFile';
import { cloneVoice, wasDeclined } from './cloneRequest';
import { RecordSection } from './RecordSection';
import { UploadSection } from './UploadSection';
import { useCloneRecording } from './useCloneRecording';

const MAX_NAME_LENGTH = 20;
/**
 * Identifies this file picker: if Android ends the app while the picker is open, the file still arrives here after
 * the restart.
 */
const VOICE_FILE_PICKER = 'voice';

type CloneFormProps = {
  onClose: () => void;
  /** `selected`: the id of the voice that calls now use. */
  onCloned: (clone: VoiceCallClone, selected: string | null) => void;
};

export function VoiceCloneSheet({ visible, ...form }: CloneFormProps & { visible: boolean }) {
  useHoldAppUpdates(visible);
  return (
    <KeyboardModal visible={visible} animationType="slide" onRequestClose={form.onClose}>
      {visible && <CloneForm {...form} />}
    </KeyboardModal>
  );
}

function CloneForm({ onClose, onCloned }: CloneFormProps) {
  const { colors } = useTheme();
  const copy = useCopy(CLONE_COPY);
  const padding = useSheetPadding();
  const { bottom } = useSafeAreaInsets();
  const userId = useAuth().user?.id ?? '';
  const [error, setError] = useState<string | null>(null);
  const recording = useCloneRecording({ onRecordAgain: () => setError(null) });
  const [source, setSource] = useState<'record' | 'upload'>('record');
  const [file, storeFile] = useKeptFile('voice-file');
  const [fileError, setFileError] = useState<string | null>(null);
  const [storedName, storeName] = useKeptText('voice-name');
  const name = storedName ?? '';
  const [working, setWorking] = useState(false);
  const isMounted = useIsMounted();

  const { sample: recordedSample, phase } = recording;
  const sample =
    source === 'record' ? recordedSample && { uri: recordedSample.uri } : file && { uri: file.uri, file };
  const isIdle = !working && phase === 'idle';

  const acceptFile = (picked: PickedFile) => {
    const isRejected = isTooLarge(picked);
    storeFile(isRejected ? null : picked);
    if (isRejected) setFileError(copy.tooLarge);
  };
  useLostPick(VOICE_FILE_PICKER, ([picked]) => {
    if (!picked) return;
    setSource('upload');
    acceptFile(picked);
  });
  async function pick() {
    setFileError(null);
    setError(null);
    try {
      const picked = await pickFor(VOICE_FILE_PICKER, pickCloneFile);
      if (picked && isMounted()) acceptFile(picked);
    } catch {
      setFileError(copy.pickFailed);
    }
  }
  const clearForm = () => {
    recording.recordAgain();
    storeFile(null);
    storeName(null);
  };

  const isCloning = useRef(false);
  // Making a voice costs credits. If the form is closed meanwhile, its sample is deleted, so that it isn't
  // sent again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only when the form closes
  useEffect(() => () => void (isCloning.current && clearForm()), []);

  async function submit() {
    if (!sample || !isIdle) return;
    if (voiceCallInProgress()) return setError(copy.inCall);
    keyboard.dismiss();
    setWorking(true);
    setError(null);
    isCloning.current = true;
    const request = { userId, name: name.trim(), isStillWanted: isMounted };
    try {
      const { clone, selected } = await cloneVoice(sample, request);
      if (clone && clone.status !== 'failed') clearForm();
      if (isMounted() && clone && clone.status !== 'failed') {
        if (clone.status === 'ready') void notificationAsync();
        return onCloned(clone, selected);
      }
      void invalidateVoiceCallVoices(userId);
      setError(clone?.error || copy.failed);
    } catch (failure) {
      void invalidateVoiceCallVoices(userId);
      if (!wasDeclined(failure)) setError(voiceCallErrorText(failure, copy.failed));
    }
    isCloning.current = false;
    setWorking(false);
  }

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, padding]}>
      <SheetHeader
        title={copy.title}
        left={
          working
            ? { label: copy.close, onPress: onClose }
            : {
                label: copy.cancel,
                onPress() {
                  clearForm();
                  onClose();
                },
              }
        }
      />
      <ScrollView
        contentContainerStyle={[styles.body, { paddingBottom: bottom + 32 }]}
        keyboardShouldPersistTaps="handled"
      >
        <UnderlineTabs
          label={copy.tabs}
          tabs={[
            { key: 'record', label: copy.tabRecord },
            { key: 'upload', label: copy.tabUpload },
          ]}
          value={source}
          onChange={(next) => {
            setError(null);
            setSource(next);
          }}
          inset={4}
          disabled={!isIdle}
        />
        {source === 'record' ? (
          <RecordSection recording={recording} working={working} />
        ) : (
          <UploadSection file={file} error={fileError} working={working} onPick={pick} />
        )}
        <LineInput
          value={name}
          onChangeText={storeName}
          editable={!working}
          maxLength={MAX_NAME_LENGTH}
          placeholder={copy.namePlaceholder}
          accessibilityLabel={copy.nameLabel}
          returnKeyType="done"
          style={[styles.name, { borderColor: colors.border, backgroundColor: colors.surface }]}
        />
        <Text style={[styles.rights, { color: colors.textDim }]}>{copy.rights}</Text>
        <ErrorLine text={error} />
        <AccountButton
          label={copy.submit}
          accessibilityLabel={working ? copy.working : copy.submit}
          loading={working}
          disabled={!sample || !isIdle}
          onPress={submit}
        />
        {working && <Text style={[styles.working, { color: colors.textDim }]}>{copy.working}</Text>}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  body: {
    width: '100%',
    maxWidth: 600,
    alignSelf: 'center',
    paddingHorizontal: 16,
    gap: 16,
  },
  name: { paddingHorizontal: 12, borderRadius: radius.md, borderWidth: StyleSheet.hairlineWidth },
  working: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
  rights: { fontSize: 13, lineHeight: 18 },
});
