import { useEffect, useMemo, useRef } from 'react';
import type { BuildBody } from '@/render/markup/cardTags';
import { type BuildJob, buildAsWritten, endOf, withEndAsWritten } from './buildJob';
import { showBuild, useKnownBuild } from './buildJobStore';

/** A growing reply is read again and again: the record stays the same object until it says something else. */
function useSameBody(body: BuildBody): BuildBody {
  const last = useRef(body);
  if (last.current !== body && JSON.stringify(last.current) !== JSON.stringify(body)) last.current = body;
  return last.current;
}

/** How the job of a card stands, for as long as the card shows. */
export function useBuildJob(read: BuildBody, messageId: string, chatId: string): BuildJob {
  const body = useSameBody(read);
  const known = useKnownBuild(body.jobId);
  const written = useMemo(() => buildAsWritten(body), [body]);

  useEffect(() => showBuild({ chatId, messageId, body }), [body, messageId, chatId]);

  if (!known) return written;
  // The first drawing comes before the store hears of the message.
  return known.phase === 'running' && endOf(body.status) ? withEndAsWritten(known, body) : known;
}
