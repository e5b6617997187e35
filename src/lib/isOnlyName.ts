/** Sites, addresses and numbers to call: two dots may stand in "J. R.". */
const CONTACT = /[@/:：]|\.\S|(?:\p{N}.*){5}/u;

/**
 * Whether it may stand by itself on a page of ours, or in a sentence. A stranger's "Your account is locked, call …" would
 * be ours there. Chinese needs few signs for that.
 */
export const isOnlyName = (name: string): boolean =>
  name.length <= (/\p{Script=Han}/u.test(name) ? 8 : 24) && !CONTACT.test(name);
