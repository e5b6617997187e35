import { createContext } from 'react';

/** Set after a jump from a search result: the row that was found, and the words to mark in it. */
export const SearchHitContext = createContext<{ id: string; query: string } | null>(null);
