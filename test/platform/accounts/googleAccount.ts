import type { GoogleAccount, GoogleSignIn } from '@/platform/accounts/googleAccountTypes';

export { GOOGLE_STATUS } from '@/platform/accounts/googleAccount.web';

type Answer<T> = () => Promise<T>;

/** Answers of the Google service, and the calls that it received. */
export const googleService = {
  usable: (async () => true) as Answer<boolean>,
  signIn: (async () => ({ cancelled: false, idToken: 'google-token' })) as Answer<GoogleSignIn>,
  signedIn: false,
  calls: [] as string[],
};

export const googleAccount: GoogleAccount = {
  configure: ({ webClientId }) => {
    googleService.calls.push(`configure ${webClientId}`);
  },
  checkPlayServices({ offerUpdate }) {
    googleService.calls.push(offerUpdate ? 'check, offering an update' : 'check');
    return googleService.usable();
  },
  async signIn() {
    googleService.calls.push('sign in');
    const result = await googleService.signIn();
    googleService.signedIn = !result.cancelled;
    return result;
  },
  hasSignedIn: () => googleService.signedIn,
  async signOut() {
    googleService.calls.push('sign out');
    googleService.signedIn = false;
  },
};
