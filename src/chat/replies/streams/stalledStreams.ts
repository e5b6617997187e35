/*
 * Polls the server for the state of a reply while its stream brings nothing, and returns true once
 * that reply has ended there or is longer than what has arrived here. Silence is tested again
 * after every wait, since activity on the stream, or a reading that is no longer current, settles
 * the answer as false.
 */
import { api } from '@/api/api';
import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { pause } from '@/lib/pause';
import type { StreamHandle } from './runSession';

const FIRST_CHECK_MS = 400;
const NEXT_CHECK_MS = 5000;
const MAX_CHECKS = 7;
const MAX_CHECKS_WITHOUT_ANSWER = 5;

type Reading = {
  conversationId: string;
  resumeBase(): ResumeBase | undefined;
  isCurrent(): boolean;
};

/**
 * After a change of network, a stream may stay open without ever receiving anything. Compares the reply on
 * the server with what has arrived.
 */
export async function hasStalled(
  stream: StreamHandle,
  { conversationId, resumeBase, isCurrent }: Reading,
): Promise<boolean> {
  const since = Date.now();
  const isSilent = () => isCurrent() && stream.lastActivityAt() < since;
  // Seven checks span at least 400 + 6 × 5000 = 30,400 ms.
  for (let checks = 1; checks <= MAX_CHECKS; checks += 1) {
    await pause(checks === 1 ? FIRST_CHECK_MS : NEXT_CHECK_MS);
    if (!isSilent()) return false;
    await ensureValidAccessToken();
    if (!isSilent()) return false;
    const base = resumeBase();
    const status = await api.streamingStatus(conversationId, base);
    if (!isSilent()) return false;
    if (status.unknown) {
      // From the fifth check on, an unknown status ends the polling, even if earlier ones were
      // known.
      if (checks >= MAX_CHECKS_WITHOUT_ANSWER) return false;
      continue;
    }
    const { is_streaming, reply_complete, partial_content: text, tool_calls: tools } = status;
    if (reply_complete || !is_streaming) return true;
    if ((text?.length ?? 0) > (base?.text.length ?? 0)) return true;
    if ((tools?.length ?? 0) > (base?.tools.length ?? 0)) return true;
  }
  return false;
}
