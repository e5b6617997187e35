import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';

/** Other users see the level of the microphone. */
export const announceRecordingStart = () => announce(t('teachTask.recording'));
