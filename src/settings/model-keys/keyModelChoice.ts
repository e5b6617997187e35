import { createStore } from '@/lib/store';

const sameList = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id, place) => id === other[place]);

type ChoiceOptions = {
  /** Sends the whole list. False when it is nobody's business any more, as after a change of the user. */
  save: (models: readonly string[]) => Promise<boolean>;
  onFailure: (failure: unknown) => void;
};

/** The models of a key as they are ticked. However fast that happens, one request runs, and then the newest choice. */
export function createModelChoice(saved: readonly string[], { save, onFailure }: ChoiceOptions) {
  /** What the user sees and wants. */
  const ticked = createStore(saved);
  /** What stands first in the list. It keeps its place while somebody chooses. */
  const first = createStore(saved);
  let confirmed = saved;
  let isTouched = false;
  let isSending = false;
  let isDeleting = false;

  async function send() {
    if (isSending) return;
    isSending = true;
    try {
      while (!isDeleting && !sameList(ticked.get(), confirmed)) {
        const sent = ticked.get();
        if (!(await save(sent))) return;
        confirmed = sent;
      }
    } catch (failure) {
      // It is sent again when the key stays.
      if (isDeleting) return;
      ticked.set(confirmed);
      onFailure(failure);
    } finally {
      isSending = false;
    }
  }

  const choose = (models: readonly string[]) => {
    isTouched = true;
    ticked.set(models);
    void send();
  };

  return {
    ticked,
    first,
    toggle(id: string) {
      const before = ticked.get();
      choose(before.includes(id) ? before.filter((one) => one !== id) : [...before, id]);
    },
    /** What another device has chosen, until somebody chooses here. */
    follow(models: readonly string[]) {
      if (isTouched || sameList(models, confirmed)) return;
      confirmed = models;
      first.set(models);
      ticked.set(models);
    },
    isDeleting: () => isDeleting,
    /** Nothing is sent about a key that is on its way out. Says whether it is gone. */
    async deleteKey(remove: () => Promise<boolean>): Promise<boolean> {
      if (isDeleting) return false;
      isDeleting = true;
      if (await remove()) return true;
      isDeleting = false;
      void send();
      return false;
    },
  };
}

export type ModelChoice = ReturnType<typeof createModelChoice>;
