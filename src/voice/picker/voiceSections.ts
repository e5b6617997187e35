/*
 * Sorts the preset voices into titled sections, one for each group in the order of the groups,
 * then one under `otherTitle` for voices whose group is not in the list. Sections without voices
 * are left out, so an empty list of voices gives no sections.
 */
import type { PresetVoice, VoiceCallVoices } from '../voices/voiceList';

type VoiceSection = { title: string; voices: readonly PresetVoice[] };

export function voiceSections(
  { voices, groups }: Pick<VoiceCallVoices, 'voices' | 'groups'>,
  otherTitle: string,
): VoiceSection[] {
  const isGrouped = (voice: PresetVoice) => groups.some(({ id }) => id === voice.group);
  return [
    ...groups.map(({ id, name }) => ({ title: name, voices: voices.filter(({ group }) => group === id) })),
    { title: otherTitle, voices: voices.filter((voice) => !isGrouped(voice)) },
  ].filter((section) => section.voices.length > 0);
}
