import { changeGate } from './gateState';

type SharedFiles = {
  waiting(): boolean;
  /** Android may deliver the same files again after a restart. */
  noteBeforeReload(): Promise<void>;
};

let sharedFiles: SharedFiles = { waiting: () => false, noteBeforeReload: async () => {} };

export function connectSharedFiles(given: SharedFiles) {
  sharedFiles = given;
}

export const sharedFilesWait = () => sharedFiles.waiting();
export const noteIncomingBeforeReload = () => sharedFiles.noteBeforeReload();

/** Called when the user follows a link, taps a notification or shares files: no update may interrupt that. */
export const noteArrival = () => changeGate({ arrivedAt: Date.now() });
