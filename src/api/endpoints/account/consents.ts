import { type CallOptions, get, put } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { flag, type Read, record, text } from '@/lib/readers';

/** The versions of the texts to which users agree. */
const AI_DATA_DISCLOSURE_VERSION = '2026-11-12.1';
export const CROSS_SITE_DISCLOSURE = '2026-11-23.1';

const aiDataConsent = record(
  {},
  {
    granted: flag,
    /** False until the user has agreed or declined. */
    decided: flag,
    version: text,
  },
);
export type AiDataConsent = Read<typeof aiDataConsent>;

/** Whether data may pass between the mainland site and the international one. */
const crossSiteConsent = record(
  {},
  {
    granted: flag,
    can_withdraw: flag,
    available: flag,
    version: text,
    /** The consent has two parts: `relay` is for messages, `media` for pictures and files. */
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
    const disclosure = granted && { disclosure_version: AI_DATA_DISCLOSURE_VERSION };
    const body = { granted, version: version || undefined, ...disclosure };
    return retryOnce(() => put('/me/ai-data-consent', body, aiDataConsent, opts));
  },
  getCrossSiteConsent: (opts?: CallOptions) => get('/me/cross-site-consent', crossSiteConsent, opts),
  setCrossSiteConsent: (granted: boolean, opts?: CallOptions) => {
    const version = granted ? CROSS_SITE_DISCLOSURE : undefined;
    return retryOnce(() => put('/me/cross-site-consent', { granted, version }, crossSiteConsent, opts));
  },
};
