import { createEvent } from '@/lib/event';

/** Emitted when the server refuses a GET request, so that screens notice when something was deleted. */
export const readRefused = createEvent<[path: string, status: number, message: string]>();
