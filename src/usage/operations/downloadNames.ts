import { safeFileName } from '@/platform/files/fileNames';

function decoded(text: string): string | null {
  try {
    return decodeURIComponent(text);
  } catch {
    return null;
  }
}

/** Reads a header like `attachment; filename="plan.pdf"; filename*=UTF-8''Pl%C3%A4ne.pdf`. */
export function responseName(headers: Readonly<Record<string, string>>, fallback: string): string {
  const pieces = (headers['content-disposition'] ?? '').split(';').map((piece) => piece.trim());
  const valueAfter = (start: RegExp) => pieces.find((piece) => start.test(piece))?.replace(start, '');
  const extended = decoded(valueAfter(/^filename\*=utf-8''/i) ?? '');
  const plain = valueAfter(/^filename=/i)?.replace(/^"|"$/g, '');
  return safeFileName(extended || (plain ?? fallback));
}
