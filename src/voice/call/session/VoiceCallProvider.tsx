import { type ReactNode, useEffect } from 'react';
import { onChatGone } from '@/conversations/threads/goneChats';
import { endCall, forgetCallIn } from './voiceCall';

/** A call outlives the screen that began it, but not the account. */
export function VoiceCallProvider({ userId, children }: { userId: string | null; children: ReactNode }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account ends the call of the one before
  useEffect(() => endCall, [userId]);
  useEffect(() => onChatGone(forgetCallIn), []);
  return children;
}
