import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { PhoneGateState } from './gateRules';

/** What the server says about an account's phone number, as the cache keeps it. */
export const phoneGateQuery = (ownerId: string) => ({
  queryKey: ['phone-gate', ownerId] as const,
  queryFn: ({ signal }: { signal: AbortSignal }) => api.getPhoneGate({ ownerId, signal }),
});

export const knownPhoneGate = (ownerId: string) =>
  queryClient.getQueryData<PhoneGateState>(phoneGateQuery(ownerId).queryKey);

export const rereadPhoneGate = (ownerId: string) => {
  void queryClient.invalidateQueries({ queryKey: phoneGateQuery(ownerId).queryKey });
};

/** The user has done what was asked: nothing waits for the server to say so too. */
export function settlePhoneGate(ownerId: string) {
  queryClient.setQueryData<PhoneGateState>(
    phoneGateQuery(ownerId).queryKey,
    (state) => state && { ...state, required: false },
  );
  rereadPhoneGate(ownerId);
}
