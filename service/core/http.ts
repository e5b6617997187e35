/*
 * Holds what routes share for reading requests and refusing them. `refuse` stops a route at any
 * depth by throwing, and the thrown object carries the status, detail and headers of the error
 * answer. Bodies arrive as records of unknown values, which the small readers turn into text or
 * lists without throwing.
 */
import type { HttpBindings } from '@hono/node-server';
import type { Context } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { Account } from '../account/state';

export type PortName = 'international' | 'mainland';

export type ApiEnv = {
  Bindings: HttpBindings & { port: PortName };
  Variables: { account: Account | null };
};

export type ApiContext = Context<ApiEnv>;

/** An error answer, thrown from anywhere in a route. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    readonly detail: unknown,
    readonly headers: Readonly<Record<string, string>> = {},
  ) {
    super(`${status}`);
  }
}

/**
 * Returning `never` lets it stand after `??`, where TypeScript then drops undefined from the
 * result's type.
 */
export function refuse(
  status: ContentfulStatusCode,
  detail: unknown,
  headers?: Readonly<Record<string, string>>,
): never {
  throw new Refusal(status, detail, headers);
}

export type Fields = Readonly<Record<string, unknown>>;

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The request's JSON object; an empty one without a body. */
export async function readBody(c: ApiContext): Promise<Fields> {
  const text = await c.req.text();
  if (!text) return {};
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return refuse(400, 'The body is not JSON');
  }
  // Valid JSON such as `[1]`, `3` or `null` is refused too, so callers can read fields without
  // checking the body first.
  return isRecord(value) ? value : refuse(400, 'The body is not a record');
}

export const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/**
 * Leaves out what isn't text: `['a', 1]` gives `['a']`.
 */
export const textsOf = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((one) => typeof one === 'string') : [];
