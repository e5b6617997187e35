/*
 * Sends requests by HTTP method and lets an answer through only after its reader has accepted it.
 * The functions for the methods share `call`, which hands the promise of `request` to `answerOf`.
 */
import type { Reader } from '@/lib/readers';
import { type RequestOptions, request } from './request';

export type CallOptions = Pick<RequestOptions, 'signal' | 'ownerId' | 'timeoutMs' | 'headers'>;

export const SHORT_TIMEOUT_MS = 10_000;

/** Checks an answer. */
export async function answerOf<T>(call: Promise<unknown>, read: Reader<T>): Promise<T> {
  const value = read(await call);
  // Only undefined means that the answer didn't fit; a reader may return null, false or 0 as a
  // value.
  if (value === undefined) throw new Error('Unexpected answer');
  return value;
}

const call = <T>(address: string, answer: Reader<T>, options: RequestOptions): Promise<T> =>
  answerOf(request(address, options), answer);

const sendBy =
  (method: string) =>
  <T>(address: string, body: unknown, answer: Reader<T>, options?: RequestOptions): Promise<T> =>
    call(address, answer, { ...options, method, body });

export const get = <T>(address: string, answer: Reader<T>, options?: RequestOptions): Promise<T> =>
  call(address, answer, { ...options, method: 'GET' });
export const post = sendBy('POST');
export const put = sendBy('PUT');
export const patch = sendBy('PATCH');
export const remove = <T>(address: string, answer: Reader<T>, options?: RequestOptions): Promise<T> =>
  call(address, answer, { ...options, method: 'DELETE' });

/** For requests whose success doesn't matter to the user. */
export const inBackground = (work: Promise<unknown>) => {
  // Without this handler, a failure would surface as an unhandled rejection.
  work.catch(() => {});
};
