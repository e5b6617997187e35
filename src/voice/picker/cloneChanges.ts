import { api } from '@/api/api';
import { ignoreGone } from '@/api/request/lostAnswers';
import type { VoiceCallClone, VoiceCallVoices } from '../voices/voiceList';
import { invalidateVoiceCallVoices, patchVoiceCallVoices } from '../voices/voiceListQuery';

const refresh = (userId: string) => void invalidateVoiceCallVoices(userId);

const withClone = (clone: VoiceCallClone, isChosen: boolean) => (list: VoiceCallVoices) => ({
  ...list,
  clones: list.clones.some(({ id }) => id === clone.id)
    ? list.clones.map((one) => (one.id === clone.id ? { ...one, ...clone } : one))
    : [...list.clones, clone],
  selected: isChosen ? clone.id : list.selected,
});

export function addClone(userId: string, clone: VoiceCallClone, isChosen: boolean) {
  patchVoiceCallVoices(userId, withClone(clone, isChosen));
  refresh(userId);
}

export async function renameClone(userId: string, clone: VoiceCallClone, name: string): Promise<void> {
  const answer = await api.renameVoiceClone(clone.id, name);
  patchVoiceCallVoices(userId, withClone({ ...clone, name: answer.clone?.name || name }, false));
  refresh(userId);
}

export async function removeClone(userId: string, { id: removedId }: VoiceCallClone): Promise<void> {
  patchVoiceCallVoices(userId, (list) => ({
    ...list,
    clones: list.clones.filter(({ id }) => id !== removedId),
    selected: list.selected === removedId ? null : list.selected,
  }));
  try {
    const answer = await api.deleteVoiceClone(removedId).catch(ignoreGone);
    if (answer && 'selected' in answer) {
      patchVoiceCallVoices(userId, (list) => ({ ...list, selected: answer.selected || null }));
    }
  } finally {
    refresh(userId);
  }
}
