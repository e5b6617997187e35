import type { MediaProgress } from '@/cache/media/mediaJobs';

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
