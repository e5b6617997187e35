/** Thrown when the user cancels; no error is shown. */
export class SocialCancelled extends Error {
  override name = 'SocialCancelled';
  constructor() {
    super('cancelled');
  }
}
