/*
 * Builds a complete account from the fields that the caller gives.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from './state';

export function newAccount(given: Partial<Account>): Account {
  // Needed before the object, as the default user name ends in its last eight characters. Given
  // fields are spread last and win; a given preferences object replaces the default one whole.
  const id = given.id ?? randomUUID();
  return {
    id,
    createdAt: Date.now(),
    name: '',
    avatar: null,
    email: null,
    phone: null,
    username: `qel_${id.slice(-8)}`,
    password: null,
    socialProviders: [],
    profileCompleted: false,
    phoneGate: null,
    preferences: {
      language: 'en',
      languageChosen: false,
      globalSite: false,
      model: null,
      effort: null,
      cloudActionMode: 'full',
    },
    aiDataConsent: 'undecided',
    crossSiteConsent: false,
    tier: 'free',
    referredBy: null,
    ...given,
  };
}
