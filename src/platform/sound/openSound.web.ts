import { createAudioPlayer } from 'expo-audio';
import { displayUri } from '../files/fileSystem';
import type { SoundSource } from './openSound';

export type { SoundSource } from './openSound';

/** Getting the file's URL is asynchronous, so the source is set later. `play` may be called before. */
export function openSound({ uri, ...source }: SoundSource, updateInterval: number) {
  const player = createAudioPlayer(null, { updateInterval });
  let isRemoved = false;
  const remove = player.remove.bind(player);
  player.remove = () => {
    isRemoved = true;
    remove();
  };
  const setUri = (address: string) => {
    if (!isRemoved) player.replace({ ...source, uri: address });
  };
  displayUri(uri).then(setUri, () => setUri(uri));
  return player;
}
