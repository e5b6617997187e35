import { api } from '@/api/api';
import { AI_DATA_CONSENT_REQUIRED, PHONE_VERIFICATION_REQUIRED } from '@/api/request/apiError';
import { addedItems, createSendOrFind } from '@/api/request/lostAnswers';
import type { PickedFile } from '@/files/pickedFile';
import { getUiLanguage } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { pause } from '@/lib/pause';
import { voiceCallLang } from '../voiceLanguage';
import { toClone, type VoiceCallClone } from '../voices/voiceList';
import { cachedVoices, invalidateVoiceCallVoices, refreshVoiceCallVoices } from '../voices/voiceListQuery';
import { extensionOf } from './cloneFile';

const POLL_MS = 2000;
const MAX_WAIT_MS = 60_000;

type ClonedVoice = {
  clone: VoiceCallClone | null;
  /** The id of the voice that calls now use: the server may select a new clone by itself. */
  selected: string | null;
};

type CloneSample = { uri: string; file?: PickedFile };

type CloneRequest = { userId: string; name: string; isStillWanted: () => boolean };

/**
 * Making a voice costs credits. After a lost response, this looks for the voice on the server before sending
 * the sample again.
 */
const sendOnce = createSendOrFind<ClonedVoice>();

export async function cloneVoice({ uri, file }: CloneSample, { userId, name, isStillWanted }: CloneRequest) {
  const extension = file && extensionOf(file.name);
  const language = getUiLanguage();
  const clonesBefore = cachedVoices(userId, language)?.clones;
  const send = async (): Promise<ClonedVoice> => {
    const { clone, selected } = await api.createVoiceClone(uri, {
      source: file ? 'upload' : 'record',
      lang: voiceCallLang(language),
      name,
      mime: file?.mime || undefined,
      fileName: extension ? `voice.${extension}` : undefined,
    });
    return { clone: clone ? toClone(clone) : null, selected: selected ?? null };
  };
  const cloned = await sendOnce(uri, send, async () => {
    const { clones, selected } = await refreshVoiceCallVoices(userId, language);
    const [clone] = addedItems(clonesBefore, clones);
    return clone && { clone, selected };
  });
  if (cloned.clone?.status !== 'training') return cloned;
  // Loads the list of voices again, so that the new voice appears there even if the user leaves this page.
  void invalidateVoiceCallVoices(userId);
  return waitForTraining(cloned, cloned.clone.id, userId, isStillWanted);
}

async function waitForTraining(
  cloned: ClonedVoice,
  cloneId: string,
  userId: string,
  isStillWanted: () => boolean,
): Promise<ClonedVoice> {
  const deadline = Date.now() + MAX_WAIT_MS;
  let latest = cloned;
  while (isStillWanted() && Date.now() < deadline && latest.clone?.status === 'training') {
    await pause(POLL_MS);
    if (!isStillWanted()) break;
    const list = await refreshVoiceCallVoices(userId, getUiLanguage()).catch(() => null);
    if (list) {
      latest = { clone: list.clones.find(({ id }) => id === cloneId) ?? null, selected: list.selected };
    }
  }
  return latest;
}

/** True if the user declined a required question, such as consent. No error is shown then. */
export const wasDeclined = (failure: unknown): boolean => {
  const { code, message } = readFailure(failure);
  return [AI_DATA_CONSENT_REQUIRED, PHONE_VERIFICATION_REQUIRED].includes(code ?? message);
};
