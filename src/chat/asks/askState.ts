import { createStore } from '@/lib/store';

/** The question answered last on this screen. Saved messages may still show it as open. */
export const askState = () => ({
  lastAnswer: createStore<{ key: string; id: string; text: string } | null>(null),
});
