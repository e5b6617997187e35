import { api } from '@/api/api';
import { createChoice } from '../chosenOne';
import { videoAvatarsKey } from './videoAvatars';

/** Whom video calls show from now on. */
export const saveVideoAvatar = createChoice(videoAvatarsKey, async (avatar) => {
  await api.chooseVideoAvatar(avatar);
  return avatar;
});
