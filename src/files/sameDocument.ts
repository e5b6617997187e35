import { parseUrl } from '@/lib/parseUrl';

/** Ignores the part after "#", which leads to a place within the document. */
export function isSameAttachmentDocument(one: string, other: string): boolean {
  const [first, second] = [parseUrl(one), parseUrl(other)];
  if (!first || !second) return false;
  return (
    first.protocol === second.protocol &&
    first.host === second.host &&
    first.pathname === second.pathname &&
    first.search === second.search
  );
}
