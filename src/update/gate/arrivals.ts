import { changeGate } from './gateState';

type SharedFiles = {
  /** Some have come and were not opened yet. */
  waiting(): boolean;
  /** The device may hand over the same ones again when the app starts anew. */
  noteBeforeReload(): Promise<void>;
};

let sharedFiles: SharedFiles = { waiting: () => false, noteBeforeReload: async () => {} };

/** What other apps share is taken in above this feature. */
export function connectSharedFiles(given: SharedFiles) {
  sharedFiles = given;
}

export const sharedFilesWait = () => sharedFiles.waiting();
export const noteIncomingBeforeReload = () => sharedFiles.noteBeforeReload();

/** Somebody has opened a link, tapped a notification or shared files: they want to get there. */
export const noteArrival = () => changeGate({ arrivedAt: Date.now() });
