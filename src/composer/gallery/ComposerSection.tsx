import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  ComposerAddButton,
  ComposerMicButton,
  ComposerSendButton,
} from '@/composer/controls/ComposerButtons';
import { ComposerDictationBar } from '@/composer/controls/ComposerDictationBar';
import { LostFiles } from '@/composer/controls/LostFiles';
import { ComposerAttachmentTray } from '@/composer/tray/ComposerAttachmentTray';
import { STAGED_UPLOAD_FAILED, setStagedUpload } from '@/composer/uploads/uploadProgress';
import { WelcomeShowcase } from '@/composer/WelcomeShowcase';
import type { PickedFile } from '@/files/pickedFile';
import { SentFileCard } from '@/files/sent/SentFileCard';
import { SentVideoTile } from '@/files/sent/SentVideoTile';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Sample } from '@/ui/gallery/Sample';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { ComposerSample, usePretendedLevels } from './ComposerSample';

const nothing = () => {};

export function ComposerSection() {
  return (
    <>
      <Sample title="A composer to try">
        <ComposerSample />
      </Sample>
      <Sample title="In the highest effort">
        <ComposerSample ultra />
      </Sample>
      <Buttons />
      <Dictation />
      <Tray />
      <SentFiles />
      <Showcase />
      <Questions />
    </>
  );
}

function Buttons() {
  const { t } = useTranslation();
  const send = { accessibilityLabel: t('chat.sendA11y'), onPress: nothing };
  return (
    <Sample title="Buttons" row>
      <ComposerAddButton accessibilityLabel={t('chat.addAttachmentA11y')} onPress={nothing} />
      <ComposerMicButton accessibilityLabel={t('chat.recording')} onPress={nothing} />
      <ComposerMicButton accessibilityLabel={t('chat.recording')} onPress={nothing} disabled />
      <ComposerSendButton {...send} enabled />
      <ComposerSendButton {...send} enabled={false} />
      <ComposerSendButton {...send} enabled busy />
    </Sample>
  );
}

const DICTATIONS = [
  { phase: 'starting', canStop: false },
  { phase: 'recording', canStop: true },
  { phase: 'recording', canStop: false },
  { phase: 'transcribing', canStop: false },
] as const;

function Dictation() {
  const { t } = useTranslation();
  const levels = usePretendedLevels(true);
  const labels = {
    cancel: t('common.cancel'),
    transcribing: t('chat.transcribing'),
    stop: t('chat.stopRecording'),
    send: t('chat.sendA11y'),
  };
  return (
    <Sample title="Dictation: starting, recording, with Stop off, transcribing">
      {DICTATIONS.map(({ phase, canStop }) => (
        <View key={`${phase} ${canStop}`} style={styles.bar}>
          <ComposerDictationBar
            phase={phase}
            levels={levels}
            onCancel={nothing}
            onStop={nothing}
            onSend={nothing}
            stopDisabled={!canStop}
            sendDisabled={!canStop}
            labels={labels}
          />
        </View>
      ))}
    </Sample>
  );
}

const picture = (color: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><rect width="60" height="60" fill="${color}"/><circle cx="22" cy="24" r="9" fill="#fff8"/></svg>`,
  )}`;

const UPLOADS: readonly (PickedFile & { state?: number })[] = [
  { uri: picture('#4a7'), name: 'coast.jpg', mime: 'image/jpeg', size: 3_400_000, isImage: true },
  { uri: picture('#47a'), name: 'garden.jpg', mime: 'image/jpeg', isImage: true, state: 0 },
  { uri: picture('#a47'), name: 'roof.jpg', mime: 'image/jpeg', isImage: true, state: 40 },
  { uri: picture('#a74'), name: 'cat.jpg', mime: 'image/jpeg', isImage: true, state: STAGED_UPLOAD_FAILED },
  {
    uri: 'v1',
    name: 'walk.mp4',
    mime: 'video/mp4',
    isImage: false,
    isVideo: true,
    durationSec: 67,
    state: 70,
  },
  { uri: 'v2', name: 'run.mp4', mime: 'video/mp4', isImage: false, isVideo: true },
  {
    uri: 'd1',
    name: 'A very long report about the sales of last summer.pdf',
    mime: '',
    size: 48_000,
    isImage: false,
  },
  { uri: 'd2', name: 'sales.xlsx', mime: '', size: 1_400_000, isImage: false, state: 25 },
  { uri: 'd3', name: 'notes.md', mime: '', size: 900, isImage: false, state: STAGED_UPLOAD_FAILED },
  { uri: 'd4', name: 'backup', mime: 'application/x-zip', isImage: false },
  { uri: 'd5', name: 'voice-1.m4a', mime: 'audio/mp4', isImage: false, isAudio: true, durationSec: 7.4 },
];

function Tray() {
  const [original, setOriginal] = useState(false);
  useEffect(() => {
    for (const { uri, state } of UPLOADS) setStagedUpload(uri, state ?? null);
  }, []);
  const running = UPLOADS.filter(({ state }) => state !== undefined && state >= 0);
  return (
    <Sample title="Files about to be sent">
      <ComposerAttachmentTray
        files={UPLOADS.map((file) => (file.isImage ? { ...file, original } : file))}
        uploading={new Set(running.map(({ uri }) => uri))}
        onOpen={nothing}
        onRemove={nothing}
        onRetry={nothing}
        onToggleOriginal={() => setOriginal((last) => !last)}
      />
      <LostFiles names={['boat.jpg', 'harbour.jpg']} changeDraft={nothing} />
    </Sample>
  );
}

const sentVideo = (name: string) =>
  `/api/sandbox/c0000000-0000-4000-8000-000000000004/files/download?path=uploads%2F${name}`;

function SentFiles() {
  return (
    <>
      <Sample title="Files that were sent" row>
        <SentFileCard name="Contract, third version with all changes.docx" size={48_000} onPress={nothing} />
        <SentFileCard name="song.mp3" size={4_800_000} busy onPress={nothing} />
        <SentFileCard name="README" note="Expired" />
      </Sample>
      <Sample title="Videos that were sent" row>
        <SentVideoTile source={sentVideo('walk.mp4')} name="walk.mp4" onPress={nothing} />
        <SentVideoTile source={sentVideo('gone.mp4')} name="gone.mp4" onPress={nothing} />
        <SentVideoTile source="" name="new.mp4" busy local={{ duration: 12.9 }} onPress={nothing} />
        <SentVideoTile
          source={sentVideo('walk.mp4')}
          name="walk.mp4"
          label="3 more"
          overlay={<Text style={styles.more}>+3</Text>}
          onPress={nothing}
        />
      </Sample>
    </>
  );
}

function Showcase() {
  const [chosen, setChosen] = useState<'image' | 'video' | null>('image');
  const choose = ({ scenario }: { scenario: 'image' | 'video' }) =>
    setChosen((last) => (last === scenario ? null : scenario));
  const showcase = { onPick: choose, activeScenario: chosen, onMoreConnectors: nothing };
  return (
    <Sample title="What an empty chat offers: in full, tight, without skills">
      <View style={styles.showcases}>
        <WelcomeShowcase {...showcase} onMoreSkills={nothing} />
        <WelcomeShowcase {...showcase} onMoreSkills={nothing} tight />
        <WelcomeShowcase {...showcase} />
      </View>
    </Sample>
  );
}

function Questions() {
  const { t } = useTranslation();
  return (
    <Sample title="Questions of the pickers" row>
      <PillButton
        label="Permission"
        onPress={() =>
          void askInSheet({
            title: t('attachments.cameraPermissionTitle'),
            message: t('attachments.permissionBody'),
            cancel: t('common.cancel'),
            confirm: t('profile.openSettings'),
          })
        }
      />
      <PillButton
        label="Too large"
        onPress={() =>
          void askInSheet({
            title: t('attachments.videoTooLargeTitle'),
            message: t('attachments.videoTooLargeBody'),
            confirm: t('common.ok'),
          })
        }
      />
    </Sample>
  );
}

const styles = StyleSheet.create({
  bar: { height: 46 },
  more: { fontSize: 20, fontWeight: '600', color: '#fff' },
  showcases: { gap: space.lg },
});
