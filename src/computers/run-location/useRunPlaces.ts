import { useQuery } from '@tanstack/react-query';
import { useTranslation } from '@/i18n/translation';
import { conversationComputersQuery, registeredComputersQuery } from '../computerQueries';
import { isDraftKey, useLocalDeviceSelection } from './localDeviceSelection';
import { allowedPlaces, type RunPlace, runPlaces } from './runLocationRules';

/** `chatKey` is a conversation id, or the draft key of a new chat. */
export function useRunPlaces(chatKey: string): readonly RunPlace[] {
  const { i18n } = useTranslation();
  const { device, unsaved } = useLocalDeviceSelection(chatKey);
  const { data: registered } = useQuery(registeredComputersQuery);
  const saved = useQuery({ ...conversationComputersQuery(chatKey), enabled: !isDraftKey(chatKey) });
  const choice = unsaved ?? saved.data;
  return runPlaces(allowedPlaces(choice, registered), registered?.devices ?? null, device, i18n.language);
}
