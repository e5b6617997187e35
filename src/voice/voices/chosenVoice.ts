import { api } from '@/api/api';
import { createChoice } from '../createChoice';
import { voiceCallVoicesKey } from './voiceListQuery';

/** Resolves to the voice that the server uses from now on. */
export const saveVoiceCallVoice = createChoice(
  voiceCallVoicesKey,
  async (voice) => (await api.setVoiceCallVoice(voice)).selected,
);
