export type GoogleSignIn = { cancelled: true } | { cancelled: false; idToken: string | null };

/** Failures carry one of `GOOGLE_STATUS` or another code of the service as `code`. */
export type GoogleAccount = {
  configure(options: { webClientId: string }): void;
  /** Whether the phone has the services that a sign-in needs. May offer to update them. */
  isUsable(options: { offerUpdate: boolean }): Promise<boolean>;
  signIn(): Promise<GoogleSignIn>;
  hasSignedIn(): boolean;
  signOut(): Promise<void>;
};
