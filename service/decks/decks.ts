/*
 * Describes a deck by seeded files: the slide pictures differ by template, the `.pptx` and `.pdf`
 * don't.
 */
import { randomUUID } from 'node:crypto';
import type { Fields } from '../core/http';
import type { Service } from '../core/service';

const SLIDES = 3;

/**
 * Each `key` is also the start of the slides' file names. Colours are hex without `#`.
 */
export const TEMPLATES = [
  { key: 'minimal', label: 'Minimal', bg: 'ffffff', title_color: '15151a', accent: '184f95' },
  { key: 'keynote', label: 'Keynote', bg: '10233f', title_color: 'ffffff', accent: '6da7ec' },
  { key: 'noir', label: 'Noir', bg: '0e0e10', title_color: 'f5f1e6', accent: 'd7a94b' },
];

export function deckFiles({ files }: Service, conversationId: string, template: string): Fields {
  const place = (name: string) => files.placeSeed(conversationId, `deck/${name}`);
  // Slides count from 1, so `noir` gives `noir-1.jpg` to `noir-3.jpg`.
  return {
    slides: Array.from({ length: SLIDES }, (_, slide) => place(`${template}-${slide + 1}.jpg`)),
    pptx: place('deck.pptx'),
    pdf: place('deck.pdf'),
    title: 'The harbour in September',
    template,
  };
}

/**
 * The random `spec` tells decks of one conversation apart.
 */
export const makeDeck = (service: Service, conversationId: string): Fields => ({
  ...deckFiles(service, conversationId, 'minimal'),
  spec: randomUUID(),
});
