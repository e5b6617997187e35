import { api } from '@/api/api';
import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { pause } from '@/lib/pause';
import type { StreamHandle } from './runSession';

const FIRST_LOOK_MS = 400;
const NEXT_LOOK_MS = 5000;
const MOST_LOOKS = 7;
const MOST_UNANSWERED = 5;

type Reading = {
  conversationId: string;
  shown(): ResumeBase | undefined;
  isOwned(): boolean;
};

export async function hasStalled(
  stream: StreamHandle,
  { conversationId, shown, isOwned }: Reading,
): Promise<boolean> {
  const since = Date.now();
  const isInDoubt = () => isOwned() && stream.lastActivityAt() < since;
  for (let looks = 1; looks <= MOST_LOOKS; looks += 1) {
    await pause(looks === 1 ? FIRST_LOOK_MS : NEXT_LOOK_MS);
    if (!isInDoubt()) return false;
    await ensureValidAccessToken();
    if (!isInDoubt()) return false;
    const base = shown();
    const status = await api.streamingStatus(conversationId, base);
    if (!isInDoubt()) return false;
    if (status.unknown) {
      if (looks >= MOST_UNANSWERED) return false;
      continue;
    }
    const { is_streaming, reply_complete, partial_content: text, tool_calls: tools } = status;
    if (reply_complete || !is_streaming) return true;
    if ((text?.length ?? 0) > (base?.text.length ?? 0)) return true;
    if ((tools?.length ?? 0) > (base?.tools.length ?? 0)) return true;
  }
  return false;
}
