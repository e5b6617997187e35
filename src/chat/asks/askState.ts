import { createStore } from '@/lib/store';

/** The question that was answered last on this screen: the saved messages may not know it yet. */
export const askState = () => ({
  lastAnswer: createStore<{ key: string; id: string; text: string } | null>(null),
});
