import { useFreshOnFocus } from '@/navigation/useFreshOnFocus';

export const ownProfileKey = (userId: string) => ['own-profile', userId] as const;

export const useFreshProfile = (userId: string) => useFreshOnFocus(ownProfileKey(userId));
