/*
 * Signs in and out with Google through `googleAccount`, which is configured before its first
 * sign-in or sign-out. Without a web client ID, Google counts as unavailable, signing in throws
 * and signing out does nothing. A cancelled sign-in ends in `SocialCancelled`, while other errors
 * reach the caller, who can get a text for some of them from `googleErrorMessage`.
 */
import { config } from '@/config';
import { t } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { GOOGLE_STATUS, googleAccount } from '@/platform/accounts/googleAccount';
import { SocialCancelled } from './SocialCancelled';

const DEVELOPER_ERROR = '10';
const NETWORK_ERROR = '7';

const webClientId = config.googleWebClientId ?? '';
export const googleConfigured = webClientId !== '';

let isSetUp = false;
function setUp() {
  // If `configure` throws, the flag stays false and the next call configures again.
  if (!isSetUp) googleAccount.configure({ webClientId });
  isSetUp = true;
}

/**
 * Converts the code to text, so that a numeric 7 and the string "7" compare alike.
 */
const statusOf = (error: unknown) => (isRecord(error) ? String(error.code ?? '') : '');

/**
 * Holds the promise and not its result, so that calls made during a check share it.
 */
let availability: Promise<boolean> | null = null;

export function googleAvailable(): Promise<boolean> {
  if (!googleConfigured) return Promise.resolve(false);
  availability ??= googleAccount.checkPlayServices({ offerUpdate: false }).catch((error) => {
    if (statusOf(error) === GOOGLE_STATUS.noPlayServices) return false;
    // The cause is unknown, so the button is shown, and the next call checks again.
    availability = null;
    return true;
  });
  return availability;
}

/** Resolves to an ID token. */
export async function googleSignIn(): Promise<string> {
  if (!googleConfigured) throw new Error(t('auth.googleNotConfigured'));
  setUp();
  try {
    await googleAccount.checkPlayServices({ offerUpdate: true });
    const answer = await googleAccount.signIn();
    if (answer.cancelled) throw new SocialCancelled();
    if (!answer.idToken) throw new Error(t('auth.googleNoCredential'));
    return answer.idToken;
  } catch (error) {
    const { cancelled, inProgress } = GOOGLE_STATUS;
    // The `SocialCancelled` thrown above carries no `code` and stays a cancellation. A sign-in
    // that is already in progress counts as one too.
    throw [cancelled, inProgress].includes(statusOf(error)) ? new SocialCancelled() : error;
  }
}

export async function googleSignOut(): Promise<void> {
  if (!googleConfigured) return;
  try {
    setUp();
    if (googleAccount.hasSignedIn()) await googleAccount.signOut();
  } catch {
    // After a failed sign-out, Google may only skip its account picker next time.
  }
}

export function googleErrorMessage(error: unknown): string | null {
  switch (statusOf(error)) {
    case GOOGLE_STATUS.noPlayServices:
    case DEVELOPER_ERROR:
      return t('auth.googleUnsupported');
    case NETWORK_ERROR:
      return t('auth.googleNetwork');
    default:
      return null;
  }
}
