import { createEvent } from '@/lib/event';
import { onMemoryWarning } from '@/platform/system/memoryWarning';
import { queryClient } from './queryClient';
import { isKind } from './queryKinds';

const memoryShort = createEvent();
let installed = false;

/** Called when Android runs out of memory, after the query cache was trimmed. */
export const onMemoryShort = memoryShort.subscribe;

export function installMemoryWarningHandler() {
  if (installed) return;
  installed = true;
  onMemoryWarning(() => {
    queryClient.removeQueries({
      type: 'inactive',
      predicate: ({ queryKey }) => !isKind(queryKey[0], 'essential'),
    });
    memoryShort.emit();
  });
}
