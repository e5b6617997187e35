import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';

export const ownProfileKey = (userId: string) => ['own-profile', userId] as const;

export const useFreshProfile = (userId: string) => useRefetchOnFocus(ownProfileKey(userId));
