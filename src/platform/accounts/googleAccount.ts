/*
 * Adapts Google's native sign-in library to `GoogleAccount`. Sign-in results pass through
 * `readSignIn`, which gives them one shape, while errors of the library reach the caller
 * unchanged, to be compared with `GOOGLE_STATUS`.
 */
import { GoogleSignin, statusCodes } from '@react-native-google-signin/google-signin';
import { isRecord } from '@/lib/isRecord';
import { duringSystemDialog } from '../system/appLeft';
import type { GoogleAccount, GoogleSignIn } from './googleAccountTypes';

export const GOOGLE_STATUS = {
  cancelled: statusCodes.SIGN_IN_CANCELLED,
  inProgress: statusCodes.IN_PROGRESS,
  noPlayServices: statusCodes.PLAY_SERVICES_NOT_AVAILABLE,
};

/** Versions of Google's library return the token in different places. */
function readSignIn(result: unknown): GoogleSignIn {
  const response = isRecord(result) ? result : {};
  if (response.type === 'cancelled') return { cancelled: true };
  // The token at the top level goes before the one in `data`. An empty or non-text token becomes
  // null, so a sign-in that wasn't cancelled can still lack one.
  const token = response.idToken ?? (isRecord(response.data) ? response.data.idToken : null);
  return { cancelled: false, idToken: typeof token === 'string' && token ? token : null };
}

export const googleAccount: GoogleAccount = {
  configure: ({ webClientId }) => GoogleSignin.configure({ webClientId }),
  checkPlayServices: ({ offerUpdate }) =>
    GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: offerUpdate }),
  signIn: async () => readSignIn(await duringSystemDialog(GoogleSignin.signIn)),
  hasSignedIn: () => GoogleSignin.hasPreviousSignIn(),
  async signOut() {
    await GoogleSignin.signOut();
  },
};
