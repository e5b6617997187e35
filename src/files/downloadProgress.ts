import { fixedNumber } from '@/i18n/numbers';
import type { Translate } from '@/i18n/translation';
import type { ActionProgress } from './viewerItem';

const KB = 1024;
const MB = KB * KB;

const REPORT_EVERY_MS = 250;

/** Limits how often progress is reported. The final value is always reported. */
export function throttleProgress<Progress>(
  report: (progress: Progress) => void,
  isLast: (progress: Progress) => boolean,
): (progress: Progress) => void {
  let reportedAt = 0;
  return (progress) => {
    if (!isLast(progress) && Date.now() - reportedAt < REPORT_EVERY_MS) return;
    reportedAt = Date.now();
    report(progress);
  };
}

export const isComplete = ({ received, total }: ActionProgress): boolean => total > 0 && received >= total;

export function downloadProgressText({
  received,
  total,
}: Pick<ActionProgress, 'received' | 'total'>): string {
  const inMegabytes = Math.max(received, total) >= MB;
  const amountText = (bytes: number) =>
    inMegabytes ? fixedNumber(bytes / MB, 1) : String(Math.max(1, Math.round(bytes / KB)));
  const amounts = total > 0 ? [received, total] : [received];
  return `${amounts.map(amountText).join(' / ')} ${inMegabytes ? 'MB' : 'KB'}`;
}

export function actionProgressText(t: Translate, progress: ActionProgress, isVideo: boolean): string {
  if (progress.label) return progress.label;
  if (progress.received <= 0) return '';
  const amount = downloadProgressText(progress);
  return isVideo ? t('chat.videoDownloading', { progress: amount }) : amount;
}
