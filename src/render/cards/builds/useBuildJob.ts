import { useEffect, useMemo, useRef } from 'react';
import type { BuildBody } from '@/render/markup/cardTags';
import { type BuildJob, endOf, jobFromMessage, withResultFromMessage } from './buildJob';
import { registerBuildCard, useKnownBuild } from './buildJobStore';

/** A growing reply is parsed again and again: keeps the same object until its content differs. */
function useSameBody(body: BuildBody): BuildBody {
  const last = useRef(body);
  if (last.current !== body && JSON.stringify(last.current) !== JSON.stringify(body)) last.current = body;
  return last.current;
}

/** The current state of a card's job, polled while the card is mounted. */
export function useBuildJob(read: BuildBody, messageId: string, chatId: string): BuildJob {
  const body = useSameBody(read);
  const known = useKnownBuild(body.jobId);
  const written = useMemo(() => jobFromMessage(body), [body]);

  useEffect(() => registerBuildCard({ chatId, messageId, body }), [body, messageId, chatId]);

  if (!known) return written;
  // On the first render the store doesn't know this message yet.
  return known.phase === 'running' && endOf(body.status) ? withResultFromMessage(known, body) : known;
}
