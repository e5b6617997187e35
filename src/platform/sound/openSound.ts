import { createAudioPlayer } from 'expo-audio';

export type SoundSource = { uri: string; name?: string };

export const openSound = (source: SoundSource, updateInterval: number) =>
  createAudioPlayer(source, { updateInterval });
