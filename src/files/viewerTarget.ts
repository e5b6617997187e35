import { mediaUrl } from '@/api/addresses/mediaAddresses';
import type { UiLanguage } from '@/i18n/languages';
import { parseUrl } from '@/lib/parseUrl';
import { kindOf } from './fileKind';
import { isDrawnImage, isSvg } from './fileTypes';
import { archiveEntryPath, isFileEndpoint, ownedPreviewPlan, previewModeUrl } from './previewAddress';
import type { ViewerItem, ViewerKind } from './viewerItem';

const LIBRARY_FILE = /(\/knowledge-base\/(?:shared\/[^/]+\/)?)(?:preview|download)$/;
/** Of rooms and of the cloud computer: the server converts no SVGs there. */
const KEEPS_SVG = /\/(?:rooms\/[^/]+\/attachments|computer\/files)\//;

/**
 * `display` false returns the original file's address. It differs for pictures that phones can't display,
 * such as Photoshop files and complex SVGs: the server converts them.
 */
export function renderedFileUri(item: ViewerItem, display = true): string {
  const { name, mime, uri, sourceUri } = item;
  const originalUri = mediaUrl(display ? uri : sourceUri || uri);
  const svg = isSvg(name, mime);
  if (!svg && !isDrawnImage(name, mime)) return originalUri;

  const address = mediaUrl(sourceUri || uri);
  const target = parseUrl(address);
  if (!target || !isFileEndpoint(address)) return originalUri;
  if (svg && KEEPS_SVG.test(target.pathname)) return originalUri;
  if (display) return previewModeUrl(address, svg ? 'image-v2' : 'image-v1');
  if (archiveEntryPath(address)) return previewModeUrl(address, 'entry');

  target.pathname = target.pathname.replace(LIBRARY_FILE, '$1download');
  target.searchParams.delete('as');
  target.searchParams.delete('page');
  return target.href;
}

export const originalFileUri = (item: ViewerItem) => renderedFileUri(item, false);

export type ViewerTarget = { uri: string; kind: ViewerKind; pages: string[] };

/** What the viewer loads for an item, and how it shows that. */
export function viewerTarget(item: ViewerItem, language: UiLanguage): ViewerTarget {
  const { name, mime, kind } = item;
  const uri = renderedFileUri(item);
  const pages = (item.pages ?? []).filter(Boolean).map(mediaUrl);
  const plan = kind || pages.length > 0 ? null : ownedPreviewPlan({ name, mime, uri }, language);
  const isPaged = pages.length > 0 && kind !== 'spreadsheet';
  return {
    uri: plan?.uri ?? uri,
    kind: isPaged ? 'slides' : (plan?.kind ?? kind ?? kindOf(mime, name, uri)),
    pages,
  };
}

/** Null for the newest version. */
export function revisionOf(address: string): number | null {
  return Number(parseUrl(address)?.searchParams.get('rev')) || null;
}

export function withRevision(address: string, revision: number | null): string {
  const target = parseUrl(address);
  if (!target || target.searchParams.get('rev') === (revision ? String(revision) : null)) return address;
  if (revision) target.searchParams.set('rev', String(revision));
  else target.searchParams.delete('rev');
  return target.href;
}
