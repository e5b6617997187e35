import { createStore } from '@/lib/store';

const sameList = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id, index) => id === other[index]);

type ChoiceOptions = {
  /**
   * Saves all ticked models. Resolves to false if the result no longer matters, for instance after signing
   * out.
   */
  save: (models: readonly string[]) => Promise<boolean>;
  onFailure: (failure: unknown) => void;
};

export function createModelChoice(saved: readonly string[], { save, onFailure }: ChoiceOptions) {
  const ticked = createStore(saved);
  /** Models at the top of the list, which don't move while the user is choosing. */
  const topModels = createStore(saved);
  let confirmed = saved;
  let hasUserChanged = false;
  let isSending = false;
  let isDeleting = false;

  async function saveChanges() {
    if (isSending) return;
    isSending = true;
    try {
      while (!isDeleting && !sameList(ticked.get(), confirmed)) {
        const sent = ticked.get();
        if (!(await save(sent))) return;
        confirmed = sent;
      }
    } catch (failure) {
      // If deleting the key fails, the choice is sent again.
      if (isDeleting) return;
      ticked.set(confirmed);
      onFailure(failure);
    } finally {
      isSending = false;
    }
  }

  const choose = (models: readonly string[]) => {
    hasUserChanged = true;
    ticked.set(models);
    void saveChanges();
  };

  return {
    ticked,
    topModels,
    toggle(id: string) {
      const before = ticked.get();
      choose(before.includes(id) ? before.filter((one) => one !== id) : [...before, id]);
    },
    /** Takes over changes from other devices, unless the user has changed something here. */
    applySaved(models: readonly string[]) {
      if (hasUserChanged || sameList(models, confirmed)) return;
      confirmed = models;
      topModels.set(models);
      ticked.set(models);
    },
    isDeleting: () => isDeleting,
    /** Pauses saving while the key is being deleted. Resolves to whether it was deleted. */
    async deleteKey(remove: () => Promise<boolean>): Promise<boolean> {
      if (isDeleting) return false;
      isDeleting = true;
      if (await remove()) return true;
      isDeleting = false;
      void saveChanges();
      return false;
    },
  };
}

export type ModelChoice = ReturnType<typeof createModelChoice>;
