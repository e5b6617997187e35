import { useEffect } from 'react';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useSharedVoiceCall } from './sharedCall';
import { endCall } from './voiceCall';

/** A call outlives the screen that started it, but ends when the account changes. */
export function useCallOfAccount(userId: string | null) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: ends the call when the account changes
  useEffect(() => endCall, [userId]);
  // If the screen turned off, the app would go to the background, which ends this call.
  useKeepAwakeWhile(useSharedVoiceCall(({ endsInBackground }) => endsInBackground));
}
