import type { Fields } from '../core/http';

/** What a deck became with the look that it was given last. `spec` is what it is known by. */
export type DeckLook = { conversationId: string; spec: string; deck: Fields };

export type DecksState = { looks: DeckLook[] };

export const seedDecks = (): DecksState => ({ looks: [] });
