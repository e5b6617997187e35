import type { Fields } from '../core/http';

/** The deck after its last change of design. `spec` identifies it. */
type DeckLook = { conversationId: string; spec: string; deck: Fields };

type DecksState = { looks: DeckLook[] };

export const seedDecks = (): DecksState => ({ looks: [] });
