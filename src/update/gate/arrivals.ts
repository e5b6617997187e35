import { changeGate } from './gateState';

type SharedFiles = {
  /** Shared files have arrived but aren't opened yet. */
  waiting(): boolean;
  /** After a restart, the device may deliver the same files again. */
  noteBeforeReload(): Promise<void>;
};

let sharedFiles: SharedFiles = { waiting: () => false, noteBeforeReload: async () => {} };

/** `update` may not import the code that receives shared files, so that `shell` connects it here. */
export function connectSharedFiles(given: SharedFiles) {
  sharedFiles = given;
}

export const sharedFilesWait = () => sharedFiles.waiting();
export const noteIncomingBeforeReload = () => sharedFiles.noteBeforeReload();

/** The user has followed a link, tapped a notification or shared files. An update must not get in the way. */
export const noteArrival = () => changeGate({ arrivedAt: Date.now() });
