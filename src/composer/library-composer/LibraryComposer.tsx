import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { viewerItemOf } from '@/composer/attachments/viewerItemOf';
import {
  ComposerAddButton,
  ComposerIconButton,
  ComposerMicButton,
  ComposerSendButton,
} from '@/composer/controls/ComposerButtons';
import { ComposerDictationBar } from '@/composer/controls/ComposerDictationBar';
import { ComposerDraftBody } from '@/composer/controls/ComposerDraftBody';
import { UltraComposerRing, ultraCardStyle } from '@/composer/controls/UltraComposerRing';
import { useComposerInputMode } from '@/composer/input/composerInputMode';
import type { FileReceiver } from '@/composer/input/receiveFiles';
import { KeptTakeBar } from '@/composer/kept-takes/KeptTakeBar';
import { useKeptTake } from '@/composer/kept-takes/useKeptTake';
import { ComposerAttachmentTray } from '@/composer/tray/ComposerAttachmentTray';
import type { PickedFile } from '@/files/pickedFile';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { nextFrame } from '@/lib/nextFrame';
import { keyboard } from '@/platform/screen/keyboard';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { keepFocusProps, keepFocusWithMouseProps } from '@/ui/controls/menuFocus';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { MaterialCommunityIcons } from '@/ui/icons/Ionicons';
import type { TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { primeVoiceCapture } from '@/voice/capture/prepareCapture';
import type { SpokenTake } from '@/voice/capture/spokenTake';
import { appendWords, type ReleaseZone, type TakePhase, type TakeRelease } from '@/voice/capture/takeRules';
import type { VoiceTakeAudio } from '@/voice/capture/voiceCapture';
import { DraftInput } from './DraftInput';
import { HoldToTalkPad } from './HoldToTalkPad';
import { LibraryVoiceRecorderBridge } from './LibraryVoiceRecorderBridge';
import type { LibraryRecordingVisual } from './recordingVisual';
import { useComposerTake } from './useComposerTake';
import { useRecordingVisual } from './useRecordingVisual';

const MAX_TYPED_LENGTH = 2000;
const NO_FILES: readonly PickedFile[] = [];

type LibraryComposerProps = FileReceiver & {
  /** Names the composer, such as "room:42". What was spoken into it is stored under this name. */
  composerId: string;
  /** The words on its buttons and in its empty text field. */
  controls: { placeholder: string; sendLabel: string; holdLabel: string; holdHint: string };
  draft: string;
  onChange: (draft: string) => void;
  /** `text` is given if the message was spoken. Otherwise the draft is sent. */
  onSubmit: (text?: string) => void;
  onSubmitVoice?: (audio: VoiceTakeAudio) => void;
  /** True: one tap starts the recording and another one ends it. False: the user holds a button. */
  tapToRecord?: boolean;
  /** Spoken messages are sent as sound through `onSubmitVoice` instead of as text. */
  sendOriginalAudio?: boolean;
  /** A message is being sent. */
  busy?: boolean;
  /** Nothing can be sent, for instance because the friend has blocked the user. */
  blocked?: boolean;
  /** False when the composer is no longer visible, which ends a recording. */
  active?: boolean;
  onFocus?: () => void;
  attachments?: readonly PickedFile[];
  onAdd?: () => void;
  onRemoveAttachment?: (index: number) => void;
  /** Switches between pictures in their original size and smaller ones. */
  onToggleOriginal?: () => void;
  maxLength?: number;
  modelPicker?: ReactNode;
  /** Given while the highest effort is chosen. `ignite` is the time of that choice. */
  ultra?: { ignite: number };
  autoFocus?: boolean;
  inputRef?: RefObject<TextInputHandle | null>;
  onRecordingVisualChange?: (visual: LibraryRecordingVisual) => void;
  onSpeaking?: (isSpeaking: boolean) => void;
};

/** The composer of rooms, and of requests to change an app. Chats with the assistant have their own. */
export function LibraryComposer({
  composerId,
  controls,
  draft,
  onChange,
  onSubmit,
  onSubmitVoice,
  tapToRecord = false,
  sendOriginalAudio = false,
  busy = false,
  blocked = false,
  active = true,
  onFocus,
  attachments = NO_FILES,
  onAdd,
  onFiles,
  onFilesLost,
  onRemoveAttachment,
  onToggleOriginal,
  maxLength = tapToRecord ? undefined : MAX_TYPED_LENGTH,
  modelPicker,
  ultra,
  autoFocus = false,
  inputRef,
  onRecordingVisualChange,
  onSpeaking,
}: LibraryComposerProps) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const viewer = useAttachmentViewer();
  const [isVoiceMode, setVoiceMode] = useComposerInputMode();
  const [zone, setZone] = useState<ReleaseZone | null>(null);
  const ownInput = useRef<TextInputHandle>(null);
  const input = inputRef ?? ownInput;
  const { ring, listeners } = useFocusRing({ onFocus });
  const showsPad = !tapToRecord && isVoiceMode;

  const keptTake = useKeptTake(composerId, (words) => onChange(appendWords(draft, words)));
  const { take, phase, start, onRecorder } = useComposerTake({
    active,
    onAudio: sendOriginalAudio ? (audio) => onSubmitVoice?.(audio) : undefined,
    onUntranscribed: (untranscribed) => keptTake.add({ ...untranscribed, base: '', release: 'text' }),
    noteRecording: keptTake.noteRecording,
    onWords(words: string, release: TakeRelease) {
      if (keptTake.keepIfClosed(words)) return;
      const text = appendWords(draft, words);
      if (release === 'send') return onSubmit(text);
      onChange(text);
      if (!tapToRecord) setVoiceMode(false);
      // The text field is still collapsed until the next frame.
      if (active) nextFrame(() => input.current?.focus());
    },
  });
  useRecordingVisual({ take, phase, zone, isHoldToTalk: !tapToRecord, onRecordingVisualChange });
  const isSpeaking = phase !== 'idle';
  useEffect(() => onSpeaking?.(isSpeaking), [onSpeaking, isSpeaking]);

  const release = (chosen: ReleaseZone | null) => {
    setZone(null);
    // While the microphone is starting, there is nothing to send yet.
    if (chosen === 'cancel' || take.phase.get() === 'starting') take.discard();
    else void take.finish(chosen ?? 'send');
  };
  const toggleMode = () => {
    take.discard();
    setVoiceMode((on) => !on);
  };
  const isDisabled = busy || blocked;
  const canSend = !isDisabled && (draft.trim() !== '' || attachments.length > 0);

  return (
    <>
      {(tapToRecord || isVoiceMode) && <LibraryVoiceRecorderBridge onRecorder={onRecorder} />}
      {keptTake.take && (
        <KeptTakeBar
          take={keptTake.take}
          busy={keptTake.busy}
          onRetry={keptTake.retry}
          onDelete={keptTake.remove}
        />
      )}
      <View role="group" style={[styles.assistantComposerCard, ultra ? ultraCardStyle(scheme) : ring]}>
        {ultra && (
          <UltraComposerRing
            ignite={ultra.ignite}
            outset={scheme === 'dark' ? StyleSheet.hairlineWidth : 0}
          />
        )}
        {attachments.length > 0 && (
          <View style={styles.composerAbove}>
            <ComposerAttachmentTray
              files={attachments}
              onOpen={(file) => viewer.open(viewerItemOf(file))}
              onRemove={(index) => onRemoveAttachment?.(index)}
              onToggleOriginal={onToggleOriginal}
            />
          </View>
        )}
        <View style={styles.assistantComposerBody}>
          <View style={styles.composerFrame}>
            <ComposerDraftBody hidden={tapToRecord && phase !== 'idle'}>
              {showsPad ? (
                <HoldToTalkPad
                  phase={phase}
                  label={controls.holdLabel}
                  hint={controls.holdHint}
                  onHold={start}
                  onZone={setZone}
                  onRelease={release}
                />
              ) : (
                <DraftInput
                  {...{ draft, onChange, onFiles, onFilesLost, maxLength, autoFocus }}
                  {...listeners}
                  ref={input}
                  placeholder={controls.placeholder}
                  onSubmit={() => !isDisabled && onSubmit()}
                />
              )}
              <View {...keepFocusWithMouseProps} style={styles.assistantComposerToolbar}>
                {onAdd && (
                  <ComposerAddButton accessibilityLabel={t('chat.addAttachmentA11y')} onPress={onAdd} />
                )}
                {modelPicker}
                <View style={localStyles.gap} />
                {showsPad ? (
                  <ComposerIconButton
                    accessibilityLabel={t('computerScreen.keyboard')}
                    disabled={isDisabled}
                    onPress={toggleMode}
                  >
                    <MaterialCommunityIcons name="keyboard-outline" size={20} color={colors.text} />
                  </ComposerIconButton>
                ) : (
                  <ComposerMicButton
                    accessibilityLabel={t('chat.recording')}
                    disabled={isDisabled || keptTake.busy}
                    onPressIn={primeVoiceCapture}
                    onPress={() => {
                      if (!tapToRecord) return toggleMode();
                      keyboard.dismiss();
                      start();
                    }}
                  />
                )}
                {!showsPad && (
                  <View {...keepFocusProps}>
                    <ComposerSendButton
                      accessibilityLabel={controls.sendLabel}
                      enabled={canSend}
                      busy={busy}
                      onPress={() => onSubmit()}
                    />
                  </View>
                )}
              </View>
            </ComposerDraftBody>
            {tapToRecord && phase !== 'idle' && (
              <DictationBar take={take} phase={phase} sendLabel={controls.sendLabel} />
            )}
          </View>
        </View>
      </View>
    </>
  );
}

type DictationProps = { take: SpokenTake; phase: TakePhase; sendLabel: string };

function DictationBar({ take, phase, sendLabel }: DictationProps) {
  const { t } = useTranslation();
  const isRecording = phase === 'recording';
  return (
    <ComposerDictationBar
      phase={phase}
      stopDisabled={!isRecording}
      sendDisabled={!isRecording}
      levels={take.levels.use()}
      onCancel={take.discard}
      onStop={() => void take.finish('text')}
      onSend={() => void take.finish('send')}
      labels={{
        cancel: t('common.cancel'),
        transcribing: t('chat.transcribing'),
        stop: t('chat.stopRecording'),
        send: sendLabel,
      }}
    />
  );
}

const localStyles = StyleSheet.create({ gap: { flex: 1 } });
