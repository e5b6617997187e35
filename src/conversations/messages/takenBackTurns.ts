import { createEvent } from '@/lib/event';

const takenBack = createEvent<[conversationId: string, messageId: string]>();

/** Another device has taken the message back, with its reply, before this one could read them. */
export const onTurnTakenBack = takenBack.subscribe;
export const noteTurnTakenBack = takenBack.emit;
