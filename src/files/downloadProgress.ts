import type { MediaProgress } from '@/cache/media/mediaJobs';
import { fixedNumber } from '@/i18n/numbers';
import type { Translate } from '@/i18n/translation';
import type { ActionProgress } from './viewerItem';

const KB = 1024;
const MB = KB * KB;

const REPORT_MS = 250;

/** Limits how often progress is reported. The final value is always reported. */
export function throttled<News>(
  tell: (news: News) => void,
  isEnd: (news: News) => boolean,
): (news: News) => void {
  let toldAt = 0;
  return (news) => {
    if (!isEnd(news) && Date.now() - toldAt < REPORT_MS) return;
    toldAt = Date.now();
    tell(news);
  };
}

export const isWhole = ({ received, total }: ActionProgress): boolean => total > 0 && received >= total;

export function downloadProgressText({ received, total }: Parameters<MediaProgress>[0]): string {
  const large = Math.max(received, total) >= MB;
  const written = (bytes: number) =>
    large ? fixedNumber(bytes / MB, 1) : String(Math.max(1, Math.round(bytes / KB)));
  const amounts = total > 0 ? [received, total] : [received];
  return `${amounts.map(written).join(' / ')} ${large ? 'MB' : 'KB'}`;
}

export function actionProgressText(t: Translate, progress: ActionProgress, isVideo: boolean): string {
  if (progress.label) return progress.label;
  if (progress.received <= 0) return '';
  const amount = downloadProgressText(progress);
  return isVideo ? t('chat.videoDownloading', { progress: amount }) : amount;
}
