import { api } from '@/api/api';
import { getUiLanguage } from '@/i18n/translation';
import { cacheVersion } from './cacheVersion';
import { fileExt, isDrawnImage, isSvg, plainMime } from './fileTypes';
import { ownedPreviewPlan, previewModeUrl } from './previewAddress';
import type { ViewerItem } from './viewerItem';

type LibraryFile = {
  fileId: string;
  name: string;
  mime?: string | null;
  /** With or without a dot. Defaults to the extension of the name. */
  extension?: string | null;
  modified?: string | null;
  size?: number | null;
  /** Defaults to the newest version. */
  rev?: number;
  /** Defaults to one made of `modified` and `size`. */
  cacheVersion?: string;
  /** The shared chat that gives access to the file. */
  conversationId?: string;
};

const isHeif = (ext: string, type: string) =>
  /^hei[cf]$/.test(ext) || /^image\/hei[cf](?:-sequence)?$/.test(type);

/** How the viewer shows a file of the library. */
export function libraryFilePreview({
  fileId,
  name,
  mime,
  extension,
  modified,
  size,
  ...address
}: LibraryFile): ViewerItem {
  const ext = (extension || fileExt(name)).replace(/^\./, '').toLowerCase();
  const type = plainMime(mime ?? '');
  // The name may have no extension, or another one than the library has stored.
  const nameWithExtension = `file.${ext}`;
  const version = modified || size ? cacheVersion({ modified, size }) : undefined;
  const stored = api.kbFileUrl(fileId, { cacheVersion: version, ...address });
  const item = { name, mime: mime || undefined, fileId, library: true };

  if (isSvg(nameWithExtension, type)) {
    const uri = previewModeUrl(stored, 'image-v2');
    return { ...item, mime: mime || 'image/svg+xml', kind: 'image', uri };
  }
  if (isHeif(ext, type) || isDrawnImage(nameWithExtension, type)) {
    return { ...item, uri: previewModeUrl(stored, 'image-v1') };
  }
  if (/^html?$/.test(ext) || type === 'text/html') return { ...item, kind: 'html', uri: stored };
  const plan = ownedPreviewPlan({ name: nameWithExtension, mime: type, uri: stored }, getUiLanguage());
  if (plan?.kind !== 'slides') return { ...item, kind: plan?.kind, uri: plan?.uri ?? stored };
  return { ...item, kind: 'slides', uri: previewModeUrl(stored, 'slides', { manifest: 3 }) };
}
