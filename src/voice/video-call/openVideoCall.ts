import { router } from 'expo-router';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { asHref } from '@/navigation/openRoutes';
import { askForAccess } from '@/platform/files/systemPickers';
import { randomUuid } from '@/platform/system/random';
import { askMicPermission } from '../microphonePermission';

/** Calls that the app itself has asked for: a link must not start anybody's camera. */
const asked = new Map<string, string>();

/** Asks for microphone and camera, and opens the call. False without a microphone. */
export async function openVideoCall(conversationId: string): Promise<boolean> {
  if (!(await askMicPermission().catch(() => false))) return false;
  await askForAccess('camera').catch(() => {});
  await ensureValidAccessToken();
  const key = randomUuid();
  asked.set(key, conversationId);
  router.push(asHref({ pathname: '/video-call', params: { conversationId, key } }));
  return true;
}

/** Each key opens one call. */
export const mayCall = (key: string, conversationId: string): boolean =>
  conversationId !== '' && asked.get(key) === conversationId;

export const forgetCall = (key: string) => void asked.delete(key);
