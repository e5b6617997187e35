import { createStore } from '@/lib/store';

type Question = { title: string; message: string; confirm: string; cancel?: string };

type Asked = Question & { id: string; answer: (agreed: boolean) => void };

const asked = createStore<readonly Asked[]>([]);

let nextId = 1;

export const useQuestion = (): Asked | null => asked.use(([first]) => first ?? null);

/** For code without a view. Resolves to false if the user closes the sheet. */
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
