/*
 * Tells which build of the app is served: the one in `build.json`, or a made-up newer one that
 * hides it until `reset`.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { MiddlewareHandler } from 'hono';
import type { ApiEnv } from './http';

export type WebBuild = { id: string; createdAt: number };

/** The id of the app's build. Tests can present the same build as a newer one. */
export function createWebBuild(folder: string | undefined) {
  const file = join(folder ?? '', 'build.json');
  let newer: WebBuild | null = null;
  let isUrgent = false;

  // Read again on each call, so a new build shows without a restart. Null without a folder or
  // file.
  const built = (): WebBuild | null =>
    folder && existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : null;

  const hintWhenUrgent: MiddlewareHandler<ApiEnv> = async (c, next) => {
    // The flag is read after the handler has run, so a request that sets it already carries the
    // hint.
    await next();
    if (isUrgent) c.header('X-Client-Update', 'urgent');
  };

  return {
    current: () => newer ?? built(),
    makeNewer(): WebBuild {
      const createdAt = Date.now();
      newer = { id: createdAt.toString(36), createdAt };
      return newer;
    },
    setUrgent() {
      isUrgent = true;
    },
    hintWhenUrgent,
    reset() {
      newer = null;
      isUrgent = false;
    },
  };
}
