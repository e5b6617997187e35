/*
 * Describes what a post can show, an app or a file, and turns apps and library files into rows
 * that can be searched. Both row builders fold the name into `searchText` once, and `matchingRows`
 * folds the typed text the same way, so that like is compared with like. `attachmentFrom` goes
 * another way and rebuilds an attachment from loose fields whose types aren't known.
 */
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

/** Reads the parameters of an address, or a stored attachment. */
export function attachmentFrom(fields: Readonly<Record<string, unknown>>): PostAttachment | null {
  const { kind, mime } = fields;
  const work = { id: textOf(fields.id), title: textOf(fields.title) };
  // Without an id there is nothing to look up or publish, so this counts as no attachment.
  if (!work.id) return null;
  // `previewUrl` is dropped here, as `modified` and `size` are for a file below. An attachment
  // read back from storage therefore knows less than the row it came from.
  if (kind === 'app') return { kind, ...work };
  return kind === 'file' ? { kind, ...work, mime: text(mime) } : null;
}

export type AttachmentRow = {
  readonly attachment: PostAttachment;
  readonly subtitle: string;
  readonly searchText: string;
};

const MAX_ROWS = 80;

const siteText = (address: string) => miniAppSiteHost(address) ?? address.replace(/^https?:\/\//i, '');

export const appRows = (apps: readonly MyApp[]): AttachmentRow[] =>
  apps
    .filter(({ status }) => status === 'live')
    .map(({ id, title, preview_url, site_url }) => ({
      attachment: { kind: 'app', id, title: title?.trim() ?? '', previewUrl: preview_url },
      subtitle: siteText(site_url ?? ''),
      searchText: foldText(title),
    }));

/**
 * An empty part disappears together with its separator. A size of 0 is left out like a missing
 * one.
 */
const typeAndSize = ({ name, size }: LibraryFile) =>
  [fileExtOf(name ?? '').toUpperCase(), size ? humanSize(size) : ''].filter(Boolean).join(' · ');

export const fileRows = (files: readonly LibraryFile[]): AttachmentRow[] =>
  files.flatMap((file) => {
    const { file_id, name, mime_type, modified, size } = file;
    // `flatMap` drops a file without an id, because the empty array adds no row.
    if (!file_id) return [];
    return {
      attachment: { kind: 'file', id: file_id, title: name ?? '', mime: mime_type, modified, size },
      subtitle: typeAndSize(file),
      searchText: foldText(name),
    };
  });

export function matchingRows(rows: readonly AttachmentRow[], text: string): AttachmentRow[] {
  const term = foldText(text);
  // An empty term is contained in every text, so it gives the first 80 rows. The cut comes after
  // the filter: a match at position 200 is still found.
  return rows.filter(({ searchText }) => searchText.includes(term)).slice(0, MAX_ROWS);
}
