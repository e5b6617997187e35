/*
 * Builds the paths of the terms, privacy and status pages and judges the links on them. Both
 * halves rely on the same status path and `-cn.html` naming, so a change to the paths must also
 * reach `answerLink`.
 */
import type { UiLanguage } from '@/i18n/languages';
import { originOf } from '@/platform/pages/lockedWebPage';
import type { Scheme } from '@/ui/theme/palettes';

export type LegalDocument = 'terms' | 'privacy';
export type LegalPage = LegalDocument | 'status';

const STATUS_PATH = '/web/status';

export const legalDocumentPath = (doc: LegalDocument, mainland: boolean) =>
  `/${doc}${mainland ? '-cn' : ''}.html`;

/**
 * A route parameter can be missing or a list; anything unknown leads to the privacy policy.
 */
export const readLegalPage = (doc: unknown): LegalPage =>
  doc === 'terms' || doc === 'status' ? doc : 'privacy';

type PageOptions = { mainland: boolean; language: UiLanguage; scheme: Scheme };

export function legalPagePath(page: LegalPage, { mainland, language, scheme }: PageOptions): string {
  if (page !== 'status') return legalDocumentPath(page, mainland);
  return `${STATUS_PATH}?embed=app&lang=${language}&theme=${scheme}`;
}

/** The end of the policy's address that leads to its section about incognito chats. */
export function incognitoSection({ mainland, language }: Omit<PageOptions, 'scheme'>): string {
  // For `en` outside the mainland site this gives `?lang=en#incognito-en`.
  return mainland || language === 'zh-CN' ? '#incognito' : `?lang=${language}#incognito-${language}`;
}

export type LinkAnswer = 'open' | 'refuse' | 'mail' | LegalDocument;

/** What happens when a page wants to open `address`: a document opens as a page of its own. */
export function answerLink(address: string, page: LegalPage, origin: string): LinkAnswer {
  if (address === 'about:blank') return 'open';
  // Must come before the comparison of origins, which would refuse a mail address.
  if (/^mailto:/i.test(address)) return 'mail';
  if (originOf(address) !== origin) return 'refuse';
  const { pathname } = new URL(address);
  if (page === 'status') return pathname === STATUS_PATH ? 'open' : 'refuse';
  // The optional `-cn` makes both variants count as one document: `/privacy-cn.html` gives
  // `privacy`.
  const doc = pathname.match(/\/(terms|privacy)(?:-cn)?\.html$/)?.[1];
  if (doc !== 'terms' && doc !== 'privacy') return 'refuse';
  return doc === page ? 'open' : doc;
}
