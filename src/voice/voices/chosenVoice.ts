import { api } from '@/api/api';
import { createChoice } from '../createChoice';
import { voiceCallVoicesKey } from './voiceListQuery';

export const saveVoiceCallVoice = createChoice(
  voiceCallVoicesKey,
  async (voice) => (await api.setVoiceCallVoice(voice)).selected,
);
