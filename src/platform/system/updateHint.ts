import { createEvent } from '@/lib/event';

const urgentUpdates = createEvent();

/** Called when the server wants this version to be replaced at once. */
export const onUrgentUpdateHint = urgentUpdates.subscribe;

/** Reads the header by which the server marks outdated versions. */
export function readUpdateHint(answer: { readonly headers: Headers }) {
  if (answer.headers.get('X-Client-Update')?.toLowerCase() === 'urgent') urgentUpdates.emit();
}
