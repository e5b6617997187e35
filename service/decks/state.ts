import type { Fields } from '../core/http';

/** The deck after its last change of design. `spec` identifies it. */
export type DeckLook = { conversationId: string; spec: string; deck: Fields };

export type DecksState = { looks: DeckLook[] };

export const seedDecks = (): DecksState => ({ looks: [] });
