/*
 * Draws real random values from Node, so tests can't expect particular ones.
 */
import { randomBytes as nodeBytes, randomUUID } from 'node:crypto';
import type * as Device from '@/platform/system/random';

/**
 * Copied into a plain array, since Node returns a `Buffer`, whose `slice` and `toString` behave
 * differently.
 */
export const randomBytes: typeof Device.randomBytes = (count) => new Uint8Array(nodeBytes(count));
export const randomUuid: typeof Device.randomUuid = () => randomUUID();
