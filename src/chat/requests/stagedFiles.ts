import type { PickedFile } from '@/files/pickedFile';
import { createHandover } from './handover';

type Outcome = { files: readonly PickedFile[] } | { error: unknown };

const staged = createHandover<Promise<Outcome>>();

export const stageAssistantFiles = (files: readonly PickedFile[] | Promise<readonly PickedFile[]>): string =>
  staged.leave(
    Promise.resolve(files).then(
      (ready) => ({ files: ready }),
      (error: unknown) => ({ error }),
    ),
  );

export async function takeAssistantFiles(key: string): Promise<readonly PickedFile[]> {
  const outcome = await staged.take(key);
  if (!outcome) return [];
  if ('error' in outcome) throw outcome.error;
  return outcome.files;
}
