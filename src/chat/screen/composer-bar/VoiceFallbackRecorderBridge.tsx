import { useCallback } from 'react';
import { useChat } from '@/chat/state/ChatContext';
import { LibraryVoiceRecorderBridge } from '@/composer/library-composer/LibraryVoiceRecorderBridge';
import type { FileRecorder } from '@/platform/sound/audioRecorder';

/** Recorders of the audio library exist only as hooks, so this component holds one for the chat. */
export function VoiceFallbackRecorderBridge() {
  const chat = useChat();
  const isWanted = chat.fallbackRecorderMounted.use();
  const setRecorder = useCallback(
    (recorder: FileRecorder | null) => {
      chat.fallbackRecorder = recorder;
    },
    [chat],
  );
  return isWanted ? <LibraryVoiceRecorderBridge onRecorder={setRecorder} /> : null;
}
