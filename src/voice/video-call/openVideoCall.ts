import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { pushPage } from '@/navigation/openRoutes';
import { askForAccess } from '@/platform/files/systemPickers';
import { randomUuid } from '@/platform/system/random';
import { askMicPermission } from '../microphonePermission';

/** Calls that were started in the app, by key. A link has no valid key, so a link can't turn on the camera. */
const startedCalls = new Map<string, string>();

export async function openVideoCall(conversationId: string): Promise<boolean> {
  if (!(await askMicPermission().catch(() => false))) return false;
  await askForAccess('camera').catch(() => {});
  await ensureValidAccessToken();
  const key = randomUuid();
  startedCalls.set(key, conversationId);
  pushPage({ pathname: '/video-call', params: { conversationId, key } });
  return true;
}

export const wasStartedInApp = (key: string, conversationId: string): boolean =>
  conversationId !== '' && startedCalls.get(key) === conversationId;

export const forgetCall = (key: string) => void startedCalls.delete(key);
