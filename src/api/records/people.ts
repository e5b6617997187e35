import { called, id, type Read, record, text } from '@/lib/readers';

/** A user of the service as others see them. */
export const person = record({ user_id: id }, { name: called, avatar: text });
export type Person = Read<typeof person>;
