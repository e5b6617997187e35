import { createEvent } from '@/lib/event';

const urgentUpdates = createEvent();

/** Told whenever the server wants this version replaced at once. */
export const onUrgentUpdateHint = urgentUpdates.subscribe;

/** The server marks its answers to versions that must not go on. */
export function readUpdateHint(answer: { readonly headers: Headers }) {
  if (answer.headers.get('X-Client-Update')?.toLowerCase() === 'urgent') urgentUpdates.emit();
}
