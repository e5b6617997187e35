/*
 * Words what users read about a share: refused passwords, who has access, the text to copy and
 * times. The functions choose texts by language and fill in values; apart from the interface
 * language, which is the default, they depend on their arguments.
 */
import type { SharedKind } from '@/api/endpoints/people/sharing';
import type { ShareAccess } from '@/api/records/shareAccess';
import { dayName, withClock } from '@/i18n/days';
import { userErrorMessage } from '@/i18n/errorWording';
import { inlineCopy } from '@/i18n/inlineCopy';
import { toUiLanguage } from '@/i18n/languages';
import { clockOf } from '@/i18n/localClock';
import { getUiLanguage } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { readFailure } from '@/lib/failure';
import { isRecord } from '@/lib/isRecord';
import { parseTs } from '@/lib/timestamps';
import { fmtShare, shareLang, sharePanelT } from './shareTexts';
import type { ShareViewerTexts } from './shareViewerCopy';

/**
 * Spaces at the cut are removed, so that the ellipsis follows a word directly.
 */
export const shortTitle = (title: string, length: number): string =>
  title.length > length ? `${cutText(title, length).trimEnd()}…` : title;

/**
 * Rounds up, so nobody is told to return too early: 61 seconds give 2 minutes. A missing, zero or
 * unreadable wait gives 1.
 */
function lockMinutes(seconds: unknown): number {
  const wait = Number(seconds);
  return Number.isFinite(wait) && wait > 0 ? Math.ceil(wait / 60) : 1;
}

/** Why a password was refused. The error codes of chats, files and apps have different prefixes. */
export function unlockErrorText(texts: ShareViewerTexts, failure: unknown): string {
  const { code, retryAfter } = isRecord(failure) ? failure : {};
  // Only the end of the code is compared, so "SHARE_PASSWORD_WRONG" and "APP_PASSWORD_WRONG" both
  // give "WRONG".
  const reason = typeof code === 'string' ? /_PASSWORD_(WRONG|REQUIRED|LOCKED|BUSY)$/.exec(code)?.[1] : null;
  // Not about the password: a failure with a status gets its general message, one without gets the
  // text for a failed unlock.
  if (!reason) return readFailure(failure).status ? userErrorMessage(failure) : texts.unlockFailed;
  if (reason === 'LOCKED' || reason === 'BUSY')
    return fmtShare(reason === 'BUSY' ? texts.pwBusy : texts.pwLocked, { n: lockMinutes(retryAfter) });
  return texts.pwWrong;
}

type AccessSummary = { visibility?: ShareAccess['visibility']; password_active?: boolean | null };

export function shareAccessLabel(
  { visibility, password_active }: AccessSummary,
  language?: string | null,
): string {
  const texts = sharePanelT(language);
  if (visibility === 'private') return texts.labelOnlyMe;
  if (visibility === 'users') return texts.labelFriends;
  // Reached for links and also for a missing visibility.
  return password_active ? `${texts.labelLink} ${texts.labelPw}` : texts.labelLink;
}

/**
 * The title must stay first, because shareCopyText skips the first line when there is no title.
 * Reading a copied text back relies on the wording of the others.
 */
const COPY_LINES = inlineCopy({
  en: ['“{title}”', 'Link: {link}', 'Password: {password}'],
  'zh-CN': ['「{title}」', '链接：{link}', '密码：{password}'],
  'zh-TW': ['「{title}」', '連結：{link}', '密碼：{password}'],
});

export function shareCopyText(title: string, link: string, password: string, language?: string | null) {
  const name = title.trim();
  const lines = COPY_LINES[shareLang(language)].slice(name ? 0 : 1);
  return lines.map((line) => fmtShare(line, { title: name, link, password })).join('\n');
}

export function formatShareTime(value: string | null | undefined, language?: string | null): string {
  // Missing and unreadable times give an empty text.
  const time = parseTs(value);
  if (!time) return '';
  const tag = toUiLanguage(language || getUiLanguage());
  // Removes one leading zero: "09:05" becomes "9:05", and "00:15" becomes "0:15".
  const clock = clockOf(time).replace(/^0/, '');
  return withClock(dayName(time, tag), clock, tag);
}

export type ShareTileKey = 'export' | 'friends' | 'copy' | 'apps';

/** A file that can be exported needs no "apps" button, because the export also opens other apps. */
export const shareTileKeys = (kind: SharedKind, canExport: boolean): readonly ShareTileKey[] =>
  kind === 'file' && canExport ? ['export', 'friends', 'copy'] : ['friends', 'copy', 'apps'];
