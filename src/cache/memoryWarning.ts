import { createEvent } from '@/lib/event';
import { onMemoryWarning } from '@/platform/memoryWarning';
import { queryClient } from './queryClient';

/** Small answers that many screens start from. */
const KEPT_KINDS = [
  'threads',
  'main-conversation',
  'account-identity',
  'phone-gate',
  'friends',
  'bots',
  'projects',
];

const memoryIsShort = createEvent();
let installed = false;

/** For caches outside of this one, such as the rows of recent chats. */
export const onMemoryShort = memoryIsShort.subscribe;

/** Drops what no screen shows whenever the system runs short of memory. */
export function installMemoryWarningHandler() {
  if (installed) return;
  installed = true;
  onMemoryWarning(() => {
    queryClient.removeQueries({
      type: 'inactive',
      predicate: ({ queryKey }) => !KEPT_KINDS.includes(String(queryKey[0])),
    });
    memoryIsShort.emit();
  });
}
