import type { PickedFile } from '@/files/pickedFile';
import type { ViewerItem } from '@/files/viewerItem';

export function viewerItemOf({ name, uri, mime, isImage, isVideo }: PickedFile): ViewerItem {
  if (isImage) return { name, uri, kind: 'image' };
  if (isVideo) return { name, uri, mime, kind: 'video' };
  return { name, uri, mime, ...(/\.html?$/i.test(name) && { kind: 'html' }) };
}
