import { createAudioPlayer } from 'expo-audio';
import { displayUri } from '../files/fileSystem';
import type { SoundSource } from './openSound';

export type { SoundSource } from './openSound';

/** Getting the file's URL is asynchronous, so the source is set later. `play` may be called before. */
export function openSound({ uri, ...source }: SoundSource, updateInterval: number) {
  const player = createAudioPlayer(null, { updateInterval });
  let isHere = true;
  const remove = player.remove.bind(player);
  player.remove = () => {
    isHere = false;
    remove();
  };
  const give = (address: string) => isHere && player.replace({ ...source, uri: address });
  displayUri(uri).then(give, () => give(uri));
  return player;
}
