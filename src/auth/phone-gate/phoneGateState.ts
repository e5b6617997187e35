import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { PhoneGateState } from './gateRules';

export const phoneGateQuery = (ownerId: string) => ({
  queryKey: ['phone-gate', ownerId] as const,
  queryFn: ({ signal }: { signal: AbortSignal }) => api.getPhoneGate({ ownerId, signal }),
});

export const cachedPhoneGate = (ownerId: string) =>
  queryClient.getQueryData<PhoneGateState>(phoneGateQuery(ownerId).queryKey);

export const refetchPhoneGate = (ownerId: string) => {
  void queryClient.invalidateQueries({ queryKey: phoneGateQuery(ownerId).queryKey });
};

/** Doesn't wait for the server, so that actions that wait for the phone number continue at once. */
export function markPhoneGatePassed(ownerId: string) {
  queryClient.setQueryData<PhoneGateState>(
    phoneGateQuery(ownerId).queryKey,
    (state) => state && { ...state, required: false },
  );
  refetchPhoneGate(ownerId);
}
