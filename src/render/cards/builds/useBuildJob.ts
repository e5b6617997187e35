import { useEffect, useMemo, useRef } from 'react';
import type { BuildBody } from '@/render/markup/cardTags';
import { type BuildJob, endPhaseOf, jobFromMessage, withResultFromMessage } from './buildJob';
import { registerBuildCard, useKnownBuild } from './buildJobStore';

/**
 * A streaming message is parsed again with each chunk: returns the same object while its content stays the
 * same.
 */
function useSameBody(body: BuildBody): BuildBody {
  const last = useRef(body);
  if (last.current !== body && JSON.stringify(last.current) !== JSON.stringify(body)) last.current = body;
  return last.current;
}

export function useBuildJob(parsedBody: BuildBody, messageId: string, chatId: string): BuildJob {
  const body = useSameBody(parsedBody);
  const known = useKnownBuild(body.jobId);
  const reported = useMemo(() => jobFromMessage(body), [body]);

  useEffect(() => registerBuildCard({ chatId, messageId, body }), [body, messageId, chatId]);

  if (!known) return reported;
  // On the first render, the store doesn't contain this message's result yet.
  return known.phase === 'running' && endPhaseOf(body.status) ? withResultFromMessage(known, body) : known;
}
