import { createEvent } from '@/lib/event';

const urgentUpdates = createEvent();

export const onUrgentUpdateHint = urgentUpdates.subscribe;

/** The server can ask the app with any response to look for a new version at once. */
export function readUpdateHint(answer: { readonly headers: Headers }) {
  if (answer.headers.get('X-Client-Update')?.toLowerCase() === 'urgent') urgentUpdates.emit();
}
