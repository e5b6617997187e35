/*
 * Saves the chosen avatar on the server and returns its id to the selection saver.
 */
import { api } from '@/api/api';
import { createSelectionSaver } from '../createSelectionSaver';
import { videoAvatarsKey } from './videoAvatars';

export const saveVideoAvatar = createSelectionSaver(videoAvatarsKey, async (avatar) => {
  await api.chooseVideoAvatar(avatar);
  return avatar;
});
