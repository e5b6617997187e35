/*
 * Queues questions in a store and gives each asker a promise. The view shows the oldest one, and
 * its answer removes it, which brings up the next.
 */
import { createStore } from '@/lib/store';

type Question = { title: string; message: string; confirm: string; cancel?: string };

type OpenQuestion = Question & { id: string; answer: (agreed: boolean) => void };

const openQuestions = createStore<readonly OpenQuestion[]>([]);

let nextId = 1;

export const useQuestion = (): OpenQuestion | null => openQuestions.use(([first]) => first ?? null);

/** For code without a view. Resolves to false if the user closes the sheet. */
export const askInSheet = (question: Question): Promise<boolean> =>
  new Promise((resolve) => {
    const entry: OpenQuestion = {
      ...question,
      id: String(nextId++),
      answer(agreed) {
        // Removes the entry by identity before resolving. A second answer changes nothing, because
        // a promise settles once.
        openQuestions.set(openQuestions.get().filter((one) => one !== entry));
        resolve(agreed);
      },
    };
    openQuestions.set([...openQuestions.get(), entry]);
  });
