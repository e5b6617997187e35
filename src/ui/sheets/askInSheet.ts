import { createStore } from '@/lib/store';

/** Without `cancel` it is a notice: there is nothing to decide. */
export type Question = { title: string; message: string; confirm: string; cancel?: string };

type Asked = Question & { id: string; answer: (agreed: boolean) => void };

const asked = createStore<readonly Asked[]>([]);

let nextId = 1;

/** The one that stands on the screen; others wait for its answer. */
export const useQuestion = (): Asked | null => asked.use(([first]) => first ?? null);

/** For code without a view of its own. Closing the sheet in another way is no consent. */
export const askInSheet = (question: Question): Promise<boolean> =>
  new Promise((resolve) => {
    const entry: Asked = {
      ...question,
      id: String(nextId++),
      answer(agreed) {
        asked.set(asked.get().filter((one) => one !== entry));
        resolve(agreed);
      },
    };
    asked.set([...asked.get(), entry]);
  });
