/*
 * Pushes the viewer page for a shared file or chat and reports whether it did, so that
 * `openPlatformUrl` goes on to other targets only after false.
 */
import { cutText } from '@/lib/cutText';
import { pushPage } from '@/navigation/openRoutes';
import { parseShareViewerLink, type ShareViewerLink } from './shareViewerLinks';

const MAX_TITLE_LENGTH = 120;

export function openShareViewer(kind: ShareViewerLink['kind'], token: string, title = ''): boolean {
  if (!token) return false;
  const shortTitle = cutText(title.trim(), MAX_TITLE_LENGTH);
  // A blank title adds no `title` param at all.
  pushPage({ pathname: `/shared-${kind}`, params: { token, ...(shortTitle && { title: shortTitle }) } });
  return true;
}

export function openShareViewerLink(address: string): boolean {
  const link = parseShareViewerLink(address);
  return link ? openShareViewer(link.kind, link.token) : false;
}
