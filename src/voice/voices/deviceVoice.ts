/*
 * Carries a voice from the preferences of the device over to the account while a voice list is
 * loaded. The stored voice is emptied once it is moved or given up; after other failures it stays,
 * so a later load tries again. Loads that overlap share one request through `runningMove`.
 */
import { api } from '@/api/api';
import { readFailure } from '@/lib/failure';
import { loadVoiceCallPrefs, setVoiceCallPrefs } from '../call/callPreferences';
import type { VoiceCallVoices } from './voiceList';

/**
 * After these statuses the stored voice is given up. Others, such as 503, or no status at all,
 * keep it.
 */
const PERMANENT_FAILURES: readonly (number | null)[] = [400, 404, 422];

let runningMove: Promise<string | null> | null = null;

async function saveToAccount(voice: string): Promise<string | null> {
  try {
    const { selected } = await api.setVoiceCallVoice(voice);
    await setVoiceCallPrefs({ voice: '' });
    // If the server accepts the voice but names none, the voice that was sent counts as selected.
    return selected || voice;
  } catch (error) {
    if (PERMANENT_FAILURES.includes(readFailure(error).status)) await setVoiceCallPrefs({ voice: '' });
    return null;
  }
}

/** Moves a voice that was chosen on the device to the account, unless the account has one. */
export async function moveDeviceVoice(list: VoiceCallVoices): Promise<VoiceCallVoices> {
  const { voice } = await loadVoiceCallPrefs();
  if (!voice) return list;
  // A choice in the account wins over the one on the device. A voice that is no longer among the
  // presets is forgotten.
  if (list.selected || !list.voices.some(({ id }) => id === voice)) {
    await setVoiceCallPrefs({ voice: '' });
    return list;
  }
  // Cleared when the request ends, whatever its result; otherwise later loads would get the old
  // result and never try again.
  runningMove ??= saveToAccount(voice).finally(() => {
    runningMove = null;
  });
  const selected = await runningMove;
  return selected ? { ...list, selected } : list;
}
