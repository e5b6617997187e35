import type { Reader } from '@/lib/readers';
import { type RequestOptions, request } from './request';

/** What callers of `api` may set. */
export type CallOptions = Pick<RequestOptions, 'signal' | 'ownerId' | 'timeoutMs' | 'headers'>;

/** For listings, look-ups and settings that a screen waits for. */
export const SHORT_MS = 10_000;

/** What a call has answered, as the record that it should be. */
export async function answerOf<T>(call: Promise<unknown>, answer: Reader<T>): Promise<T> {
  const value = answer(await call);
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

/** For what the user need not wait for, nor hear about. */
export const inBackground = (work: Promise<unknown>) => {
  work.catch(() => {});
};
