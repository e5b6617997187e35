import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';

/** Who looks sees the level of the microphone. */
export const tellRecording = () => announce(t('teachTask.recording'));
