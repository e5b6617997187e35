import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { PhoneGateState } from './gateRules';

/** The server's record of whether this account has to give a phone number. */
export const phoneGateQuery = (ownerId: string) => ({
  queryKey: ['phone-gate', ownerId] as const,
  queryFn: ({ signal }: { signal: AbortSignal }) => api.getPhoneGate({ ownerId, signal }),
});

export const knownPhoneGate = (ownerId: string) =>
  queryClient.getQueryData<PhoneGateState>(phoneGateQuery(ownerId).queryKey);

export const rereadPhoneGate = (ownerId: string) => {
  void queryClient.invalidateQueries({ queryKey: phoneGateQuery(ownerId).queryKey });
};

/** Marks the requirement as met before the server confirms it, so that waiting actions continue at once. */
export function settlePhoneGate(ownerId: string) {
  queryClient.setQueryData<PhoneGateState>(
    phoneGateQuery(ownerId).queryKey,
    (state) => state && { ...state, required: false },
  );
  rereadPhoneGate(ownerId);
}
