export type GoogleSignIn = { cancelled: true } | { cancelled: false; idToken: string | null };

/** Methods reject with errors whose `code` is one of `GOOGLE_STATUS` or another of Google's status codes. */
export type GoogleAccount = {
  configure(options: { webClientId: string }): void;
  /** Rejects if Google Play services are missing or outdated. Then `offerUpdate` shows Google's dialog. */
  checkPlayServices(options: { offerUpdate: boolean }): Promise<boolean>;
  signIn(): Promise<GoogleSignIn>;
  hasSignedIn(): boolean;
  signOut(): Promise<void>;
};
