import { useFreshOnFocus } from '@/navigation/useFreshOnFocus';

export const ownProfileKey = (userId: string) => ['own-profile', userId] as const;

/** Refetches the profile when the page comes to the front: it may have been changed on another device. */
export const useFreshProfile = (userId: string) => useFreshOnFocus(ownProfileKey(userId));
