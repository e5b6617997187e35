import { createFileIntake, type FilePart, type GivenFile } from '@/files/saving/givenFiles';
import { createQueue } from '@/lib/queue';

/** At once. An app could else fill the memory while it asks about the first one. */
const MOST_FILES = 10;

type Surroundings = {
  /** Whether the touch asked for this file. */
  isWished: (isTouched: boolean) => boolean;
  /** False when the user doesn't want it, or it failed. */
  save: (file: GivenFile) => Promise<boolean>;
};

/**
 * Takes the files that an app gives, and saves them in turn. Whoever has refused one isn't asked about others until they
 * touch the app for one.
 */
export function createFileSaver({ isWished, save }: Surroundings) {
  const takePart = createFileIntake();
  const inTurn = createQueue();
  /** Names of the files that are being saved, or wait for it. */
  const saving = new Set<string>();
  let hasRefused = false;
  return async (part: FilePart, isTouched: boolean, isInFront: boolean) => {
    // Over the app may lie the question where the file before it goes.
    if (!isInFront && !saving.size) return;
    const file = takePart(part, isTouched);
    if (!file) return;
    const isNew = isWished(file.isTouched);
    // A double tap gives the same one twice.
    if (saving.has(file.name) || saving.size === MOST_FILES) return;
    saving.add(file.name);
    await inTurn(async () => {
      if (!hasRefused || isNew) hasRefused = !(await save(file));
    });
    saving.delete(file.name);
  };
}
