import { useEffect } from 'react';
import { useChat } from '@/chat/ChatContext';
import type { OpenChat } from '@/chat/openChat';
import { useFileRecorder } from '@/platform/audioRecorder';

/** Phones that give no live sound can still record a file. The recorder is made once it is needed. */
export function VoiceFallbackRecorderBridge() {
  const chat = useChat();
  return chat.fallbackRecorderMounted.use((wanted) => wanted) ? <Recorder chat={chat} /> : null;
}

function Recorder({ chat }: { chat: OpenChat }) {
  const recorder = useFileRecorder();
  useEffect(() => {
    chat.fallbackRecorderRef = recorder;
    return () => {
      chat.fallbackRecorderRef = null;
    };
  }, [chat, recorder]);
  return null;
}
