import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { memoize } from '@/lib/memoize';
import type { RoomMessage } from './roomRecords';

export const attachmentBlocks = memoize(({ attachments }: RoomMessage): readonly AttachmentBlock[] =>
  (attachments ?? []).map(({ kind, url, name, mime }) => {
    const src = url ?? '';
    if (kind === 'image') return { type: 'image', src, name: name || 'image', mime: mime ?? undefined };
    if (kind === 'video') return { type: 'video', src, name: name || 'video', sandboxPath: '' };
    return { type: 'attachment', href: src, name: name || 'file', file_path: '', size: 0 };
  }),
);
