import { cutText } from '@/lib/cutText';
import { pushPage } from '@/navigation/openRoutes';
import { parseShareViewerLink, type ShareViewerLink } from './shareViewerLinks';

const LONGEST_TITLE = 120;

export function openShareViewer(kind: ShareViewerLink['kind'], token: string, title = ''): boolean {
  if (!token) return false;
  const shown = cutText(title.trim(), LONGEST_TITLE);
  pushPage({ pathname: `/shared-${kind}`, params: { token, ...(shown && { title: shown }) } });
  return true;
}

export function openShareViewerLink(address: string): boolean {
  const link = parseShareViewerLink(address);
  return link ? openShareViewer(link.kind, link.token) : false;
}
