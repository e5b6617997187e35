import { notifications } from '@/platform/system/notifications';
import { connectSharedFiles, noteArrival } from '@/update/gate/arrivals';
import { hasIncomingFiles, onIncomingFiles } from './incoming-files/arrivals';
import { noteIncomingBeforeReload } from './incoming-files/handledBeforeReload';

/** Shared files and tapped notifications postpone a restart into a new version. */
export function connectAppUpdate() {
  connectSharedFiles({ waiting: hasIncomingFiles, noteBeforeReload: noteIncomingBeforeReload });
  onIncomingFiles(noteArrival);
  notifications.onTap(noteArrival);
}
