/*
 * Passes the translated text of `teachTask.recording` to the screen announcer.
 */
import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';

export const announceRecordingStart = () => announce(t('teachTask.recording'));
