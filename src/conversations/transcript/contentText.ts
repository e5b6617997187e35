import { isRecord } from '@/lib/isRecord';

export function contentText(content: unknown): string {
  if (typeof content === 'string') return content;
  if (Array.isArray(content)) return content.map(contentText).filter(Boolean).join('\n');
  if (isRecord(content))
    return typeof content.text === 'string' ? content.text : contentText(content.content);
  return content === null || content === undefined ? '' : String(content);
}
