import { changeGate } from './gateState';

type SharedFiles = {
  /** Shared files have arrived but aren't opened yet. */
  waiting(): boolean;
  /** Android may deliver the same files again after a restart. */
  noteBeforeReload(): Promise<void>;
};

let sharedFiles: SharedFiles = { waiting: () => false, noteBeforeReload: async () => {} };

/** `update` must not import the code that receives shared files, so `shell` connects the two. */
export function connectSharedFiles(given: SharedFiles) {
  sharedFiles = given;
}

export const sharedFilesWait = () => sharedFiles.waiting();
export const noteIncomingBeforeReload = () => sharedFiles.noteBeforeReload();

/** Called when the user follows a link, taps a notification or shares files: no update may interrupt that. */
export const noteArrival = () => changeGate({ arrivedAt: Date.now() });
