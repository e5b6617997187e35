import { api } from '@/api/api';
import { createChoice } from '../createChoice';
import { videoAvatarsKey } from './videoAvatars';

export const saveVideoAvatar = createChoice(videoAvatarsKey, async (avatar) => {
  await api.chooseVideoAvatar(avatar);
  return avatar;
});
