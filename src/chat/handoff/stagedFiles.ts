import type { PickedFile } from '@/composer/attachments/pickedFile';

type Outcome = { files: readonly PickedFile[] } | { error: unknown };

const staged = new Map<string, Promise<Outcome>>();

/** Leaves files for the chat that opens next. Only who holds the key can take them, and only once. */
export function stageAssistantFiles(files: readonly PickedFile[] | Promise<readonly PickedFile[]>): string {
  const key = `${Date.now()}:${Math.random().toString(36).slice(2)}`;
  staged.set(
    key,
    Promise.resolve(files).then(
      (ready) => ({ files: ready }),
      (error: unknown) => ({ error }),
    ),
  );
  return key;
}

export async function takeAssistantFiles(key: string): Promise<readonly PickedFile[]> {
  const outcome = await staged.get(key);
  staged.delete(key);
  if (!outcome) return [];
  if ('error' in outcome) throw outcome.error;
  return outcome.files;
}
