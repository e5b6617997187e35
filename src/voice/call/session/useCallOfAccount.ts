import { useEffect } from 'react';
import { onChatGone } from '@/conversations/threads/goneChats';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useSharedVoiceCall } from './sharedCall';
import { endCall, forgetCallIn } from './voiceCall';

/** A call outlives the screen that started it, but ends when the account changes. */
export function useCallOfAccount(userId: string | null) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account ends the call of the one before
  useEffect(() => endCall, [userId]);
  useEffect(() => onChatGone(forgetCallIn), []);
  // During a call nobody touches the screen. If it turned off, the call would end as if the user had left.
  useKeepAwakeWhile(useSharedVoiceCall(({ endsAway }) => endsAway));
}
