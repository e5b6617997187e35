import { type CallOptions, get, put } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { flag, type Read, record, text } from '@/lib/readers';

const AI_DATA_DISCLOSURE = '2026-11-12.1';
export const CROSS_SITE_DISCLOSURE = '2026-11-23.1';

const aiDataConsent = record(
  {},
  {
    granted: flag,
    decided: flag,
    version: text,
  },
);
export type AiDataConsent = Read<typeof aiDataConsent>;

const crossSiteConsent = record(
  {},
  {
    granted: flag,
    can_withdraw: flag,
    available: flag,
    version: text,
    relay_version: text,
    media_version: text,
    relay_granted: flag,
    media_granted: flag,
  },
);
export type CrossSiteConsent = Read<typeof crossSiteConsent>;

export const consentCalls = {
  getAiDataConsent: (opts?: CallOptions) => get('/me/ai-data-consent', aiDataConsent, opts),
  setAiDataConsent: (granted: boolean, version?: string | null, opts?: CallOptions) => {
    const agreed = granted && { disclosure_version: AI_DATA_DISCLOSURE };
    const body = { granted, version: version || undefined, ...agreed };
    return retryOnce(() => put('/me/ai-data-consent', body, aiDataConsent, opts));
  },
  getCrossSiteConsent: (opts?: CallOptions) => get('/me/cross-site-consent', crossSiteConsent, opts),
  setCrossSiteConsent: (granted: boolean, opts?: CallOptions) => {
    const version = granted ? CROSS_SITE_DISCLOSURE : undefined;
    return retryOnce(() => put('/me/cross-site-consent', { granted, version }, crossSiteConsent, opts));
  },
};
