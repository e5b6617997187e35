/**
 * Thrown for a cancelled social sign-in, so that callers can tell it from a failure.
 */
export class SocialCancelled extends Error {
  override name = 'SocialCancelled';
  constructor() {
    super('cancelled');
  }
}
