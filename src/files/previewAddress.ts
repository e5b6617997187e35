import { ownPath } from '@/api/addresses/mediaAddresses';
import type { UiLanguage } from '@/i18n/languages';
import { parseUrl } from '@/lib/parseUrl';
import {
  fileExt,
  MARKDOWN_EXTS,
  MODEL_EXTS,
  PAGED_EXTS,
  plainMime,
  SPREADSHEET_EXTS,
  TEXT_EXTS,
} from './fileTypes';
import type { ViewerKind } from './viewerItem';

// A preview mode is the value of the parameter "as" in the address of a file.

const SHEET_MODE = 'spreadsheet-html-v9';
const MODEL_MODE = 'model-v2';

export type PreviewMode =
  | 'slides'
  | 'slide'
  | 'text'
  | typeof SHEET_MODE
  | typeof MODEL_MODE
  | 'stream'
  | 'poster'
  | 'meta'
  | 'archive'
  | 'entry'
  | 'album-info'
  | 'album'
  | 'image-v1'
  | 'image-v2'
  | 'image-thumb-v1';

const FILE_ENDPOINT = new RegExp(
  `^(?:/(?:app-)?api)?/(?:${[
    'knowledge-base/(?:shared/[^/]+/)?(?:preview|download)',
    'sandbox/[^/]+/files/download',
    'rooms/[^/]+/attachments/[^/]+',
    'computer/files/.+',
  ].join('|')})$`,
);
const LIBRARY_DOWNLOAD = /(\/knowledge-base\/(?:shared\/[^/]+\/)?)download$/;
const MODE_PARAMETERS = ['as', 'page', 'w', 'h', 'lang'];

/** Our server can make previews of these files. Other servers may ignore the parameters and return anything. */
export const isFileEndpoint = (address: string): boolean => FILE_ENDPOINT.test(ownPath(address));

/** A `mode` of null means the original file. */
export function previewModeUrl(
  address: string,
  mode: PreviewMode | null,
  parameters: Readonly<Record<string, string | number | null | undefined>> = {},
): string {
  const target = parseUrl(address);
  if (!target) return address;
  target.pathname = target.pathname.replace(LIBRARY_DOWNLOAD, '$1preview');
  for (const name of MODE_PARAMETERS) target.searchParams.delete(name);
  for (const [name, value] of Object.entries({ as: mode, ...parameters })) {
    const text = String(value ?? '');
    if (text) target.searchParams.set(name, text);
  }
  return target.href;
}

/**
 * The address of the original file for a displayed preview. `revision`: undefined means the displayed version,
 * null the newest one.
 */
export function originalFileUrl(downloadUrl: string, viewedUrl: string, revision?: number | null): string {
  const target = new URL(downloadUrl);
  const { searchParams: viewedParameters } = new URL(viewedUrl);
  const kept = {
    _cache_v: viewedParameters.get('_cache_v'),
    conversation_id: viewedParameters.get('conversation_id'),
    rev: revision === undefined ? viewedParameters.get('rev') : revision,
  };
  target.searchParams.delete('rev');
  for (const [name, value] of Object.entries(kept)) {
    if (value) target.searchParams.set(name, String(value));
  }
  return target.href;
}

/** "" if the address doesn't lead to a file inside an archive. */
export const archiveEntryPath = (address: string): string =>
  parseUrl(address)?.searchParams.get('entry') ?? '';

export const archiveEntryUrl = (address: string, entry: string): string =>
  previewModeUrl(address, 'entry', { entry });

export type PreviewPlan = { kind: ViewerKind; uri: string };

/** The preview that our server makes of a file. Null if the file needs none, or lies elsewhere. */
export function ownedPreviewPlan(
  { name, mime, uri }: { name?: string; mime?: string; uri?: string },
  language: UiLanguage,
): PreviewPlan | null {
  if (!uri || !isFileEndpoint(uri)) return null;
  const ext = fileExt(name);
  const type = plainMime(mime);
  const plan = (kind: ViewerKind, mode: PreviewMode, parameters = {}) => ({
    kind,
    uri: previewModeUrl(uri, mode, parameters),
  });

  if (MODEL_EXTS.has(ext)) return plan('model', MODEL_MODE);
  if (SPREADSHEET_EXTS.has(ext)) return plan('spreadsheet', SHEET_MODE, { lang: language });
  if (PAGED_EXTS.has(ext) || type === 'application/pdf') return plan('slides', 'slides');
  if (MARKDOWN_EXTS.has(ext) || /^(?:text\/markdown|application\/vnd\.duriv\.note\+markdown)$/.test(type))
    return plan('markdown', 'text');
  if (TEXT_EXTS.has(ext) || /^(?:text\/(?!html$)|application\/json$)/.test(type)) return plan('text', 'text');
  return null;
}
