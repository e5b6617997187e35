import { parseUrl } from '@/lib/parseUrl';

/** Ignores the part after "#", which leads to a place within the document. */
export function isSameAttachmentDocument(firstAddress: string, secondAddress: string): boolean {
  const [first, second] = [parseUrl(firstAddress), parseUrl(secondAddress)];
  if (!first || !second) return false;
  return (
    first.protocol === second.protocol &&
    first.host === second.host &&
    first.pathname === second.pathname &&
    first.search === second.search
  );
}
