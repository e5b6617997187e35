/*
 * Turns the server's answer about voices into a list without gaps and decides which voice is in
 * use. `toVoiceList` fills in what is missing, so that the functions after it can rely on the
 * arrays and names being there. Presets and clones are both named by an id, and the prefix
 * 'clone:' decides in which of the two arrays an id is looked up.
 */
import type { VoicesAnswer } from '@/api/endpoints/voice/voiceCalls';

export type PresetVoice = {
  id: string;
  name: string;
  desc: string;
  group: string;
};

export type VoiceCallClone = {
  id: string;
  name: string;
  status: 'training' | 'ready' | 'failed';
  error?: string | null;
};

export type VoiceCallVoices = {
  enabled: boolean;
  /** `data_home`: the user's chats are stored in a region without voice calls. */
  reason: string;
  default_voice: string;
  /**
   * Null if nothing is chosen; an empty text from the server becomes null too.
   */
  selected: string | null;
  groups: readonly { id: string; name: string }[];
  voices: readonly PresetVoice[];
  clones: readonly VoiceCallClone[];
  clone_limit: number;
};

const DEFAULT_CLONE_LIMIT = 5;

type CloneAnswer = NonNullable<VoicesAnswer['clones']>[number];

/**
 * Any status but 'training' and 'failed' counts as 'ready', also a missing one. A new status on
 * the server would therefore make a clone usable at once.
 */
export const toClone = (clone: CloneAnswer): VoiceCallClone => ({
  ...clone,
  name: clone.name ?? '',
  status: clone.status === 'training' || clone.status === 'failed' ? clone.status : 'ready',
});

/**
 * Voice calls count as enabled unless the answer says `false`. A limit of 0, below 0 or missing
 * becomes 5, so a limit of 0 can't be expressed.
 */
export const toVoiceList = (answer: VoicesAnswer): VoiceCallVoices => ({
  enabled: answer.enabled !== false,
  reason: answer.reason ?? '',
  default_voice: answer.default_voice ?? '',
  selected: answer.selected || null,
  groups: (answer.groups ?? []).map((group) => ({ ...group, name: group.name ?? '' })),
  voices: (answer.voices ?? []).map((voice) => ({
    ...voice,
    name: voice.name ?? voice.id,
    desc: voice.desc ?? '',
    group: voice.group ?? '',
  })),
  clones: (answer.clones ?? []).map(toClone),
  clone_limit:
    Number.isFinite(answer.clone_limit) && Number(answer.clone_limit) > 0
      ? Number(answer.clone_limit)
      : DEFAULT_CLONE_LIMIT,
});

export const isCloneVoice = (voice: string): boolean => voice.startsWith('clone:');

/**
 * A clone must be ready, while a preset only has to be in the list. Before the list is loaded, no
 * voice is usable.
 */
export function voiceUsable(list: VoiceCallVoices | undefined, voice: string | null | undefined): boolean {
  if (!list || !voice) return false;
  return isCloneVoice(voice)
    ? list.clones.some(({ id, status }) => id === voice && status === 'ready')
    : list.voices.some(({ id }) => id === voice);
}

/** The voice that the assistant uses now, or '' if there is none. */
export function resolveVoice(list: VoiceCallVoices | undefined): string {
  // The choice comes before the default. If 'clone:new' is chosen but still in training and the
  // default is 'usual', the result is 'usual'; if neither is usable, the first preset is taken.
  const voiceId = [list?.selected, list?.default_voice].find((voice) => voiceUsable(list, voice));
  return voiceId ?? list?.voices[0]?.id ?? '';
}
