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

export function deckViewerItem(deck: DeckBody, written: DeckBody, conversationId: string): ViewerItem | null {
  const path = deck.pdf || deck.pptx;
  if (!path) return null;
  const ending = deck.pdf ? '.pdf' : '.pptx';
  const name = (deck.title || written.title || 'presentation').replace(PPTX, '') + ending;
  return {
    name,
    mime: shareMime(name),
    uri: api.sandboxFileUrl(conversationId, path),
    pages: slidesOf(deck).map((slide) => api.sandboxFileUrl(conversationId, slide)),
  };
}

export const templateColor = (digits: string | null | undefined, usual: string): string =>
  `#${/^(?:[\da-f]{3}|[\da-f]{6})$/i.test(digits ?? '') ? digits : usual}`;
