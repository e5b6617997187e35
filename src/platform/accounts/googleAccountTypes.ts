export type GoogleSignIn = { cancelled: true } | { cancelled: false; idToken: string | null };

/** Errors have a `code`: one of `GOOGLE_STATUS` or another status code of Google. */
export type GoogleAccount = {
  configure(options: { webClientId: string }): void;
  /**
   * Whether the phone has a usable version of Google's services. `offerUpdate` may open a dialog to update
   * them.
   */
  isUsable(options: { offerUpdate: boolean }): Promise<boolean>;
  signIn(): Promise<GoogleSignIn>;
  hasSignedIn(): boolean;
  signOut(): Promise<void>;
};
