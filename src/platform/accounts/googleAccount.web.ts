import type { GoogleAccount } from './googleAccountTypes';

export const GOOGLE_STATUS = {
  cancelled: 'SIGN_IN_CANCELLED',
  inProgress: 'IN_PROGRESS',
  noPlayServices: 'PLAY_SERVICES_NOT_AVAILABLE',
};

/** This way of signing in needs the Google services of a phone. */
export const googleAccount: GoogleAccount = {
  configure: () => {},
  checkPlayServices: async () => false,
  signIn: async () => {
    throw Object.assign(new Error('No Google services'), { code: GOOGLE_STATUS.noPlayServices });
  },
  hasSignedIn: () => false,
  signOut: async () => {},
};
