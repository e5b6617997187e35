/** The user gave up signing in with another service: there is nothing to tell them. */
export class SocialCancelled extends Error {
  override name = 'SocialCancelled';
  constructor() {
    super('cancelled');
  }
}
