import { parseUrl } from '@/lib/parseUrl';

/** Whether two addresses differ only in the part of the document to which they lead. */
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
