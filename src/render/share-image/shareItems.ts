import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { thumbnailUrl } from '@/render/media/thumbnailUrl';
import { cutShareMarkdown } from './cutShareMarkdown';
import { cleanShareMarkdown } from './shareMarkdown';

export type ShareImageItem = {
  sender?: string;
  text?: string;
  /** Sent by the user, and shown in a bubble on the right. */
  mine?: boolean;
  /** A reply of the assistant. Other messages are shown as they were typed. */
  markdown?: boolean;
  /** Imported from another service: product tags in it are plain text, and its pictures aren't loaded. */
  imported?: boolean;
  /** Number of lines after which the text is cut. */
  clamp?: number;
  images?: readonly string[];
};

export const SHARE_MAX_MESSAGES = 60;
export const SHARE_MAX_CHARS = 12_000;
export const SHARE_MAX_BLOCKS = 16;

/** Prepares messages for the share image, up to the amount of text that fits. `cut`: some text is missing. */
export function shareItems(
  messages: readonly ShareImageItem[],
  language: string,
): { items: ShareImageItem[]; cut: boolean } {
  const items: ShareImageItem[] = [];
  let chars = SHARE_MAX_CHARS;
  let blocks = SHARE_MAX_BLOCKS;
  for (const item of messages.slice(0, SHARE_MAX_MESSAGES)) {
    const text = cleanShareMarkdown(item.text, language, { plain: !item.markdown || item.imported });
    const images = (item.images ?? []).filter(Boolean);
    if (!text && !images.length) continue;
    if (chars <= 0) return { items, cut: true };
    const part = cutShareMarkdown(text, chars, blocks);
    items.push({ ...item, sender: item.sender?.trim(), text: part.text, images });
    chars -= part.chars;
    blocks -= part.blocks;
    if (part.cut) return { items, cut: true };
  }
  return { items, cut: messages.length > SHARE_MAX_MESSAGES };
}

export const shareAttachmentImages = (blocks: readonly AttachmentBlock[] = []): string[] =>
  blocks.flatMap((block) => (block.type === 'image' && block.src ? [thumbnailUrl(block)] : []));
