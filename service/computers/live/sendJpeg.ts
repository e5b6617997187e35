/*
 * Sends a JPEG that caches must not store.
 */
import type { Context } from 'hono';

export const sendJpeg = (c: Context, picture: Buffer) =>
  c.body(new Uint8Array(picture), 200, { 'Content-Type': 'image/jpeg', 'Cache-Control': 'no-store' });
