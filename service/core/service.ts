import type { State } from '../families';

/** What every feature family works with. */
export type Service = {
  /** Changed in place; requests have their changes written by themselves. */
  readonly state: State;
  /** Writes soon what changed without a request behind it. */
  changed(): void;
  /** Folder for the files of users. */
  readonly filesFolder: string;
  /** As the app knows them, without a slash at the end. */
  readonly origins: { international: string; mainland: string };
  /** Called when the service ends or starts over: whatever runs beside requests stops then. */
  onStop(listener: () => void): void;
};
