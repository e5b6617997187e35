import { safeFileName } from '@/platform/files/fileNames';

function decoded(text: string): string | null {
  try {
    return decodeURIComponent(text);
  } catch {
    return null;
  }
}

export function responseName(headers: Readonly<Record<string, string>>, fallback: string): string {
  const pieces = (headers['content-disposition'] ?? '').split(';').map((piece) => piece.trim());
  const after = (start: RegExp) => pieces.find((piece) => start.test(piece))?.replace(start, '');
  const extended = decoded(after(/^filename\*=utf-8''/i) ?? '');
  const plain = after(/^filename=/i)?.replace(/^"|"$/g, '');
  return safeFileName(extended || (plain ?? fallback));
}
