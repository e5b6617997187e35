import type { MediaProgress } from '@/cache/media/mediaJobs';
import type { Translate } from '@/i18n/translation';
import type { ActionProgress } from './viewerItem';

const KB = 1024;
const MB = KB * KB;

/** "1.2 / 4.0 MB" */
export function downloadProgressText({ received, total }: Parameters<MediaProgress>[0]): string {
  const large = Math.max(received, total) >= MB;
  const written = (bytes: number) =>
    large ? (bytes / MB).toFixed(1) : String(Math.max(1, Math.round(bytes / KB)));
  const amounts = total > 0 ? [received, total] : [received];
  return `${amounts.map(written).join(' / ')} ${large ? 'MB' : 'KB'}`;
}

/** What people read while a file is saved or shared; "" while there is nothing to tell. */
export function actionProgressText(t: Translate, progress: ActionProgress, isVideo: boolean): string {
  if (progress.label) return progress.label;
  if (progress.received <= 0) return '';
  const amount = downloadProgressText(progress);
  return isVideo ? t('chat.videoDownloading', { progress: amount }) : amount;
}
