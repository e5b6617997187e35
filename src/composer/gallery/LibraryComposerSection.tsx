import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { pickImagesFromLibrary } from '@/composer/attachments/pickers';
import { LibraryComposer } from '@/composer/library-composer/LibraryComposer';
import { LibraryRecordingOverlay } from '@/composer/library-composer/LibraryRecordingOverlay';
import { emptyLibraryRecordingVisual } from '@/composer/library-composer/recordingVisual';
import type { PickedFile } from '@/files/pickedFile';
import { Sample } from '@/ui/gallery/Sample';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RecLevelBars } from '@/voice/RecLevelBars';

const CONTROLS = {
  placeholder: 'Write to a friend',
  sendLabel: 'Send',
  holdLabel: 'Hold to talk',
  holdHint: 'Slide up for other ways',
};
const LEVELS = Array.from({ length: 22 }, (_, at) => Math.abs(Math.sin(at / 3)));

export function LibraryComposerSection() {
  return (
    <>
      <Sample title="Tap to speak; what is spoken and sent goes out as a voice message">
        <ComposerHost tapToRecord />
      </Sample>
      <Sample title="Hold to speak">
        <ComposerHost />
      </Sample>
      <Sample title="Levels of the microphone, in full and compact">
        <View style={styles.levels}>
          <RecLevelBars levels={LEVELS} />
          <RecLevelBars levels={LEVELS} compact />
        </View>
      </Sample>
    </>
  );
}

function ComposerHost({ tapToRecord = false }: { tapToRecord?: boolean }) {
  const { colors } = useTheme();
  const [draft, setDraft] = useState('');
  const [files, setFiles] = useState<readonly PickedFile[]>([]);
  const [visual, setVisual] = useState(emptyLibraryRecordingVisual);
  const [sent, setSent] = useState('');
  return (
    <View style={[styles.screen, { borderColor: colors.border }]}>
      {sent !== '' && <Text style={{ color: colors.textDim }}>{`Sent: ${sent}`}</Text>}
      <LibraryComposer
        composerId="gallery"
        controls={CONTROLS}
        tapToRecord={tapToRecord}
        sendOriginalAudio={tapToRecord}
        draft={draft}
        onChange={setDraft}
        onSubmit={(text = draft) => {
          setSent(`${text} ${files.map(({ name }) => name).join(' ')}`.trim());
          setDraft('');
          setFiles([]);
        }}
        onSubmitVoice={({ durationSec }) => setSent(`voice of ${Math.round(durationSec)} s`)}
        attachments={files}
        onAdd={() => void pickImagesFromLibrary().then((more) => setFiles([...files, ...more]))}
        onRemoveAttachment={(index) => setFiles(files.filter((_, other) => other !== index))}
        onRecordingVisualChange={setVisual}
      />
      <LibraryRecordingOverlay visual={visual} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    minHeight: 360,
    justifyContent: 'flex-end',
    gap: 8,
    marginHorizontal: -16,
    padding: 12,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
  },
  levels: { alignItems: 'flex-start', padding: 16, borderRadius: 12, backgroundColor: '#15151a' },
});
