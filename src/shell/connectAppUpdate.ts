import { notifications } from '@/platform/system/notifications';
import { connectSharedFiles, noteArrival } from '@/update/gate/arrivals';
import { hasIncomingFiles, onIncomingFiles } from './incoming-files/arrivals';
import { noteIncomingBeforeReload } from './incoming-files/handledBeforeReload';

/** The app is not switched to a new version under somebody who has just been led here. */
export function connectAppUpdate() {
  connectSharedFiles({ waiting: hasIncomingFiles, noteBeforeReload: noteIncomingBeforeReload });
  onIncomingFiles(noteArrival);
  notifications.onTap(noteArrival);
}
