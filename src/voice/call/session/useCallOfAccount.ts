import { useEffect } from 'react';
import { onChatGone } from '@/conversations/threads/goneChats';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useSharedVoiceCall } from './sharedCall';
import { endCall, forgetCallIn } from './voiceCall';

/** A call outlives the screen that began it, but not the account. */
export function useCallOfAccount(userId: string | null) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account ends the call of the one before
  useEffect(() => endCall, [userId]);
  useEffect(() => onChatGone(forgetCallIn), []);
  // Who talks doesn't touch the screen, and hasn't left when it would go dark.
  useKeepAwakeWhile(useSharedVoiceCall(({ endsAway }) => endsAway));
}
