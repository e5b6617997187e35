import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';

/** Only for screen readers: others see the level of the microphone. */
export const announceRecordingStart = () => announce(t('teachTask.recording'));
