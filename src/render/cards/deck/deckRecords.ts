import { api } from '@/api/api';
import type { DeckBody } from '@/api/records/generatedFiles';
import { shareMime } from '@/files/saving/generatedFiles';
import type { ViewerItem } from '@/files/viewerItem';

export type { PresentationTemplate } from '@/api/endpoints/work/presentations';
export type { DeckBody } from '@/api/records/generatedFiles';

const PPTX = /\.pptx$/i;

export const slidesOf = ({ slides }: DeckBody): string[] => slides?.filter(Boolean) ?? [];

export function deckShareName({ title }: DeckBody): string {
  const name = title || 'presentation';
  return PPTX.test(name) ? name : `${name}.pptx`;
}

/** `originalDeck` is the one in the reply; `deck` may be the same slides in another template. */
export function deckViewerItem(
  deck: DeckBody,
  originalDeck: DeckBody,
  conversationId: string,
): ViewerItem | null {
  const path = deck.pdf || deck.pptx;
  if (!path) return null;
  const ending = deck.pdf ? '.pdf' : '.pptx';
  const name = (deck.title || originalDeck.title || 'presentation').replace(PPTX, '') + ending;
  return {
    name,
    mime: shareMime(name),
    uri: api.sandboxFileUrl(conversationId, path),
    pages: slidesOf(deck).map((slide) => api.sandboxFileUrl(conversationId, slide)),
  };
}

/** A colour from hexadecimal digits without "#". */
export const templateColor = (digits: string | null | undefined, defaultDigits: string): string =>
  `#${/^(?:[\da-f]{3}|[\da-f]{6})$/i.test(digits ?? '') ? digits : defaultDigits}`;
