import type { Token } from 'markdown-it';
import { withoutHidden } from '@/lib/hiddenCharacters';

/** Where the links and pictures lead that people see in a parsed text: a link without words shows nothing. */
export function shownAddresses(tokens: readonly Token[]): ReadonlySet<string> {
  const shown = new Set<string>();
  for (const { children } of tokens) {
    let link: string | null = null;
    for (const token of children ?? []) {
      const isPicture = token.type === 'image';
      if (isPicture) shown.add(String(token.attrGet('src')));
      if (token.type === 'link_open') link = String(token.attrGet('href'));
      else if (token.type === 'link_close') link = null;
      else if (link !== null && (isPicture || withoutHidden(token.content).trim())) shown.add(link);
    }
  }
  return shown;
}
