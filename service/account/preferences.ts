/*
 * Reads and writes the signed-in account's preferences and its two consents, for AI data and for
 * cross-site use. Each PUT changes the account in place and answers with the same record as the
 * matching GET, so the client sees what was really stored. The record builders translate the
 * account's field names into those of the API.
 */
import { Hono } from 'hono';
import { type ApiEnv, readBody } from '../core/http';
import type { Service } from '../core/service';
import { signedIn } from './signedIn';
import type { Account } from './state';

const AI_CONSENT_VERSION = '1';
const CROSS_SITE_VERSION = '2026-11-23.1';

const preferencesRecord = ({ preferences }: Account) => ({
  language: preferences.language,
  language_chosen: preferences.languageChosen,
  global_site: preferences.globalSite,
  preferred_model: preferences.model,
  preferred_reasoning_effort: preferences.effort,
  cloud_action_mode: preferences.cloudActionMode,
});

/**
 * Two flags carry three states: undecided gives false and false, declined gives granted false with
 * decided true, and granted gives true for both.
 */
const aiConsentRecord = ({ aiDataConsent }: Account) => ({
  granted: aiDataConsent === 'granted',
  decided: aiDataConsent !== 'undecided',
  version: AI_CONSENT_VERSION,
});

export function preferenceRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/preferences', (c) => c.json(preferencesRecord(signedIn(c))));
  routes.put('/preferences', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const { preferences } = account;
    // A PUT may carry any subset of the fields. Those that are missing or of the wrong type are
    // passed over without an error and keep their old value.
    if (typeof body.language === 'string') {
      preferences.language = body.language;
      // Tells a language that the user picked from one set at sign-up, which leaves this false.
      preferences.languageChosen = true;
    }
    if (typeof body.global_site === 'boolean') preferences.globalSite = body.global_site;
    if (typeof body.preferred_model === 'string') preferences.model = body.preferred_model;
    if (typeof body.preferred_reasoning_effort === 'string') {
      preferences.effort = body.preferred_reasoning_effort;
    }
    if (body.cloud_action_mode === 'full' || body.cloud_action_mode === 'ask') {
      preferences.cloudActionMode = body.cloud_action_mode;
    }
    return c.json(preferencesRecord(account));
  });

  routes.get('/me/ai-data-consent', (c) => c.json(aiConsentRecord(signedIn(c))));
  routes.put('/me/ai-data-consent', async (c) => {
    const account = signedIn(c);
    // Any answer other than a literal true counts as declined, so the account never returns to
    // undecided here.
    account.aiDataConsent = (await readBody(c)).granted === true ? 'granted' : 'declined';
    return c.json(aiConsentRecord(account));
  });

  // Built inside the route function because it reads the connection state. The single stored flag
  // answers for relay and media alike.
  const crossSiteRecord = ({ crossSiteConsent: granted }: Account) => ({
    granted,
    can_withdraw: granted,
    available: state.connection.appSite,
    version: CROSS_SITE_VERSION,
    relay_version: CROSS_SITE_VERSION,
    media_version: CROSS_SITE_VERSION,
    relay_granted: granted,
    media_granted: granted,
  });
  routes.get('/me/cross-site-consent', (c) => c.json(crossSiteRecord(signedIn(c))));
  routes.put('/me/cross-site-consent', async (c) => {
    const account = signedIn(c);
    account.crossSiteConsent = (await readBody(c)).granted === true;
    return c.json(crossSiteRecord(account));
  });

  return routes;
}
