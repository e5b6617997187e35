/*
 * Makes the function that saves a chosen voice in the account. The saver gets the key of the
 * cached voice lists and a request that answers with the voice the server then has as selected.
 */
import { api } from '@/api/api';
import { createSelectionSaver } from '../createSelectionSaver';
import { voiceCallVoicesKey } from './voiceListQuery';

export const saveVoiceCallVoice = createSelectionSaver(
  voiceCallVoicesKey,
  async (voice) => (await api.setVoiceCallVoice(voice)).selected,
);
