import { isRecord } from '@/lib/isRecord';

/** The text of a message. `content` is text, a list of blocks, or a record with `text` or `content`. */
export function contentText(content: unknown): string {
  if (typeof content === 'string') return content;
  if (Array.isArray(content)) return content.map(contentText).filter(Boolean).join('\n');
  if (isRecord(content))
    return typeof content.text === 'string' ? content.text : contentText(content.content);
  return content === null || content === undefined ? '' : String(content);
}
