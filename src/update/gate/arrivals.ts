import { changeGate } from './gateState';

type SharedFilesHandler = {
  /** Files were shared into the app and aren't in a composer yet. */
  waiting(): boolean;
  /** Remembers the files, because Android may deliver them again after the restart. */
  noteBeforeReload(): Promise<void>;
};

let sharedFiles: SharedFilesHandler = { waiting: () => false, noteBeforeReload: async () => {} };

/** The module that receives shared files registers itself here, so that updates needn't import it. */
export function connectSharedFiles(handler: SharedFilesHandler) {
  sharedFiles = handler;
}

export const hasWaitingSharedFiles = () => sharedFiles.waiting();
export const noteIncomingBeforeReload = () => sharedFiles.noteBeforeReload();

/** Called when the user follows a link, taps a notification or shares files: no update may interrupt that. */
export const noteArrival = () => changeGate({ arrivedAt: Date.now() });
