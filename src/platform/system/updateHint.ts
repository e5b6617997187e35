import { createEvent } from '@/lib/event';

const urgentUpdates = createEvent();

export const onUrgentUpdateHint = urgentUpdates.subscribe;

export function readUpdateHint(answer: { readonly headers: Headers }) {
  if (answer.headers.get('X-Client-Update')?.toLowerCase() === 'urgent') urgentUpdates.emit();
}
