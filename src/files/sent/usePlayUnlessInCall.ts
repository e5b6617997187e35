/*
 * Wraps an action that plays sound: during a voice call it shows a notice instead.
 */
import { useCopy } from '@/i18n/useCopy';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { useToast } from '@/ui/notices/useToast';

const COPY = {
  en: { inCall: "This can't be played during a call" },
  'zh-CN': { inCall: '通话中，暂时不能播放' },
  'zh-TW': { inCall: '通話中，暫時不能播放' },
};

export function usePlayUnlessInCall(): (play: () => void) => void {
  const { inCall } = useCopy(COPY);
  const toast = useToast();
  // The call is checked when the action is requested, not at render.
  return (play) => (voiceCallInProgress() ? toast.info(inCall) : play());
}
