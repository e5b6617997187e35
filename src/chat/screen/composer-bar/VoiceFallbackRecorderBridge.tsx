import { useCallback } from 'react';
import { useChat } from '@/chat/state/ChatContext';
import { LibraryVoiceRecorderBridge } from '@/composer/library-composer/LibraryVoiceRecorderBridge';
import type { FileRecorder } from '@/platform/sound/audioRecorder';

export function VoiceFallbackRecorderBridge() {
  const chat = useChat();
  const isWanted = chat.fallbackRecorderMounted.use();
  const keep = useCallback(
    (recorder: FileRecorder | null) => {
      chat.fallbackRecorder = recorder;
    },
    [chat],
  );
  return isWanted ? <LibraryVoiceRecorderBridge onRecorder={keep} /> : null;
}
