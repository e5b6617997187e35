import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { isRecord } from '@/lib/isRecord';
import { apiRootOf } from './apiOrigins';
import { MEDIA_PROBE_PATH, type MediaAnswer, readMediaAnswer, SAMPLE_TIMEOUT_MS } from './originRules';

export type NetworkRegion = 'cn' | 'global';

export type HealthSample = {
  /** Infinity if the origin didn't answer or answered with an error. */
  ms: number;
  /** Where the server believes the user's network to be. */
  net?: NetworkRegion;
  /** Whether the app may use the origin in mainland China. */
  appApiCn?: boolean;
  /** Whether a mainland site exists beside the international one. */
  appSite?: boolean;
};

const noAnswer: HealthSample = { ms: Infinity };

const readJson = async (answer: Response): Promise<unknown> => {
  try {
    return await answer.json();
  } catch {
    return undefined;
  }
};

export async function sample(origin: string): Promise<HealthSample> {
  const scope = createAbortScope(null, SAMPLE_TIMEOUT_MS);
  const startedAt = Date.now();
  try {
    const answer = await untilAborted(
      fetch(`${apiRootOf(origin)}/health`, { cache: 'no-store', signal: scope.signal }),
      scope.signal,
    );
    if (!answer.ok) return noAnswer;
    const ms = Date.now() - startedAt;
    const body = await untilAborted(readJson(answer), scope.signal);
    return isRecord(body) ? { ms, ...readHealth(body) } : { ms };
  } catch {
    return noAnswer;
  } finally {
    scope.cleanup();
  }
}

function readHealth({ net, app_api_cn: appApiCn, app_site: appSite }: Record<string, unknown>) {
  return {
    net: net === 'cn' || net === 'global' ? net : undefined,
    appApiCn: typeof appApiCn === 'boolean' ? appApiCn : undefined,
    appSite: typeof appSite === 'boolean' ? appSite : undefined,
  } satisfies Omit<HealthSample, 'ms'>;
}

/** Whether the origin accepts the token for downloads of pictures and files. */
export async function mediaSample(origin: string, token: string): Promise<MediaAnswer> {
  const scope = createAbortScope(null, SAMPLE_TIMEOUT_MS);
  try {
    const address = `${apiRootOf(origin)}${MEDIA_PROBE_PATH}&token=${encodeURIComponent(token)}`;
    const answer = await untilAborted(
      fetch(address, { cache: 'no-store', signal: scope.signal }),
      scope.signal,
    );
    const body = answer.status === 404 ? await untilAborted(readJson(answer), scope.signal) : undefined;
    return readMediaAnswer(answer.status, body);
  } catch {
    return 'unknown';
  } finally {
    scope.cleanup();
  }
}
