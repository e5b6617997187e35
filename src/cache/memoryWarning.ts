import { createEvent } from '@/lib/event';
import { onMemoryWarning } from '@/platform/system/memoryWarning';
import { queryClient } from './queryClient';
import { isKind } from './queryKinds';

const memoryIsShort = createEvent();
let installed = false;

export const onMemoryShort = memoryIsShort.subscribe;

export function installMemoryWarningHandler() {
  if (installed) return;
  installed = true;
  onMemoryWarning(() => {
    queryClient.removeQueries({
      type: 'inactive',
      predicate: ({ queryKey }) => !isKind(queryKey[0], 'core'),
    });
    memoryIsShort.emit();
  });
}
