import type { MyApp } from '@/api/endpoints/work/miniApps';
import { fileExtOf } from '@/files/cards/fileCardNames';
import { humanSize } from '@/files/fileSize';
import { foldText } from '@/lib/foldText';
import { text, textOf } from '@/lib/readers';
import { miniAppSiteHost } from '@/render/links/miniAppLinks';
import type { LibraryFile } from '@/work/library/libraryFiles';

export type PostAttachment =
  | { readonly kind: 'app'; readonly id: string; readonly title: string; readonly previewUrl?: string | null }
  | {
      readonly kind: 'file';
      readonly id: string;
      readonly title: string;
      readonly mime?: string | null;
      readonly modified?: string | null;
      readonly size?: number | null;
    };

export function attachmentFrom(given: Readonly<Record<string, unknown>>): PostAttachment | null {
  const { kind, mime } = given;
  const work = { id: textOf(given.id), title: textOf(given.title) };
  if (!work.id) return null;
  if (kind === 'app') return { kind, ...work };
  return kind === 'file' ? { kind, ...work, mime: text(mime) } : null;
}

export type AttachmentRow = {
  readonly attachment: PostAttachment;
  readonly line: string;
  readonly folded: string;
};

const MOST_ROWS = 80;

const siteLine = (address: string) => miniAppSiteHost(address) ?? address.replace(/^https?:\/\//i, '');

export const appRows = (apps: readonly MyApp[]): AttachmentRow[] =>
  apps
    .filter(({ status }) => status === 'live')
    .map(({ id, title, preview_url, site_url }) => ({
      attachment: { kind: 'app', id, title: title?.trim() ?? '', previewUrl: preview_url },
      line: siteLine(site_url ?? ''),
      folded: foldText(title),
    }));

const factsOf = ({ name, size }: LibraryFile) =>
  [fileExtOf(name ?? '').toUpperCase(), size ? humanSize(size) : ''].filter(Boolean).join(' · ');

export const fileRows = (files: readonly LibraryFile[]): AttachmentRow[] =>
  files.flatMap((file) => {
    const { file_id, name, mime_type, modified, size } = file;
    if (!file_id) return [];
    return {
      attachment: { kind: 'file', id: file_id, title: name ?? '', mime: mime_type, modified, size },
      line: factsOf(file),
      folded: foldText(name),
    };
  });

export function matchingRows(rows: readonly AttachmentRow[], text: string): AttachmentRow[] {
  const term = foldText(text);
  return rows.filter(({ folded }) => folded.includes(term)).slice(0, MOST_ROWS);
}
