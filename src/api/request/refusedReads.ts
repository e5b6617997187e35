import { createEvent } from '@/lib/event';

/** The server refused to give something: whoever shows it may learn that it is gone. */
export const readRefused = createEvent<[path: string, status: number, message: string]>();
