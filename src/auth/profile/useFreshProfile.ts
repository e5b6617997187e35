import { useFreshOnFocus } from '@/navigation/useFreshOnFocus';

export const ownProfileKey = (userId: string) => ['own-profile', userId] as const;

/** For pages that show who is signed in: another device may have changed the name or the picture. */
export const useFreshProfile = (userId: string) => useFreshOnFocus(ownProfileKey(userId));
