/*
 * Builds the title and subtitle of gift and share cards from server records, and tells which
 * shares can be opened. Fields may be missing or unknown, so each text is put together from
 * optional parts, and the empty ones are filtered out before joining. `shareKindOf` comes first
 * for shares, because the other share functions need the kind or are used according to it. The
 * functions draw nothing and keep no state.
 */
import type { CreditGift, MembershipGift, RoomShare } from '@/api/records/room';
import { fileExtOf, fileTitle } from '@/files/cards/fileCardNames';
import { dayName } from '@/i18n/days';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { localeTag } from '@/lib/localeTag';
import { parseTs } from '@/lib/timestamps';
import { appSite, isSafeApp } from '@/render/cards/appSite';
import { shareViewerToken } from '@/render/links/shareViewerLinks';
import type { ShareViewerTexts } from '@/sharing/texts/shareViewerCopy';
import { tierDisplayName } from '@/usage/credits/planNames';

type CardTexts = { title: string; subtitle: string };

const GIFT_STATES = ['pending', 'claimed', 'cancelled'] as const;

export function creditGiftTexts(
  { amount, asset, status }: CreditGift,
  t: Translate,
  language: UiLanguage,
): CardTexts {
  // The count selects the singular or plural unit: an amount of 1 gives "1 Credit", and 1234567
  // gives "1,234,567 Credits" in English. A missing amount is shown as 0.
  const unit = t(asset === 'credits' ? 'gifts.credits' : 'gifts.apiUnit', { count: amount ?? 0 });
  // A status outside the list gives undefined, so the subtitle is just the gifts title instead of
  // a translation key that may not exist.
  const stateKey = GIFT_STATES.find((one) => one === status);
  return {
    title: `${(amount ?? 0).toLocaleString(localeTag(language))} ${unit}`,
    subtitle: [t('gifts.title'), stateKey && t(`gifts.${stateKey}`)].filter(Boolean).join(' · '),
  };
}

/**
 * Days win over months, which count only if the days are 0 or missing. With 14 days, 14 % 7 is 0
 * and the text says 2 weeks; with 10 days the remainder is 3 and it says 10 days.
 */
function membershipDuration({ days, months }: MembershipGift, t: Translate): string {
  if (!days) return months === 1 ? t('gifts.oneMonth') : t('gifts.months', { count: months ?? 0 });
  if (days % 7) return t('gifts.days', { count: days });
  return days === 7 ? t('gifts.oneWeek') : t('gifts.weeks', { count: days / 7 });
}

export function membershipGiftTexts(gift: MembershipGift, t: Translate, language: UiLanguage): CardTexts {
  const tier = gift.tier ?? '';
  const end = parseTs(gift.ends_at);
  // A plan is active only if it wasn't ended early and has a readable end in the future. A missing
  // or unreadable end therefore shows as ended.
  const isActive = !gift.ended_at && end !== null && end.getTime() > Date.now();
  return {
    title: t('gifts.membershipTitle', { plan: tierDisplayName(copyLang(language), tier, tier) }),
    subtitle: [
      membershipDuration(gift, t),
      isActive ? t('gifts.membershipUntil', { date: dayName(end, language) }) : t('gifts.membershipEnded'),
    ].join(' · '),
  };
}

/**
 * Keys must be in lower case and without parameters, because `shareExtension` brings the MIME type
 * into that form before it looks here.
 */
const EXTENSION_OF_MIME_TYPE: ReadonlyMap<string, string> = new Map([
  ['application/pdf', 'pdf'],
  ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'docx'],
  ['application/msword', 'doc'],
  ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'xlsx'],
  ['application/vnd.ms-excel', 'xls'],
  ['application/vnd.openxmlformats-officedocument.presentationml.presentation', 'pptx'],
  ['application/vnd.ms-powerpoint', 'ppt'],
  ['text/markdown', 'md'],
  ['text/plain', 'txt'],
  ['text/csv', 'csv'],
  ['text/html', 'html'],
  ['image/png', 'png'],
  ['image/jpeg', 'jpg'],
  ['image/gif', 'gif'],
  ['image/webp', 'webp'],
  ['audio/mpeg', 'mp3'],
  ['video/mp4', 'mp4'],
]);

/** "member": an invitation to join a chat. */
const SHARE_KINDS = ['app', 'file', 'chat', 'member'] as const;
export type ShareKind = (typeof SHARE_KINDS)[number];

/**
 * The server's kind is an open string. Null stands for a kind that these cards can't show.
 */
export const shareKindOf = ({ kind }: RoomShare): ShareKind | null =>
  SHARE_KINDS.find((known) => known === kind) ?? null;

/**
 * An extension in the title wins over the MIME type. For the title "notes" with "Text/plain;
 * charset=utf-8", the part before the semicolon becomes "text/plain" and gives "txt". If neither
 * helps, the result is empty.
 */
export const shareExtension = ({ title, mime_type }: RoomShare): string =>
  fileExtOf(title?.trim() ?? '') ||
  EXTENSION_OF_MIME_TYPE.get(mime_type?.split(';')[0]?.trim().toLowerCase() ?? '') ||
  '';

/**
 * What a share needs depends on its kind: an invitation needs a chat id, an app a URL that
 * `isSafeApp` accepts, and a file or chat a viewer token. Both the card's text and its tap rely on
 * this answer, so a new kind must be handled here first.
 */
export function isShareAvailable(share: RoomShare, kind: ShareKind): boolean {
  if (kind === 'member') return Boolean(share.resource_id?.trim());
  if (kind === 'app') return isSafeApp(share.url?.trim() ?? '');
  return shareViewerToken(share) !== '';
}

export function shareTexts(
  share: RoomShare,
  kind: ShareKind,
  { mine, copy }: { mine: boolean; copy: ShareViewerTexts },
): CardTexts {
  const kindText = { app: copy.kindApp, file: copy.kindFile, chat: copy.kindChat, member: copy.kindMember }[
    kind
  ];
  const name = share.title?.trim() ?? '';
  const extension = kind === 'file' ? shareExtension(share) : '';
  // A file's extension moves from the title to the subtitle: "report.pdf" becomes "report" with
  // "File · PDF". A blank name falls back to the name of the kind, so the title is never blank for
  // lack of a name.
  const title = (kind === 'file' ? fileTitle(name, extension) : name) || kindText;
  const role = { member: copy.roleMember, viewer: copy.roleViewer }[share.role ?? ''];
  // Invitations show who invited and the role instead of the kind, and they get no "gone" text. In
  // the other list, false and empty entries are dropped by the filter below, so no separator is
  // left without text.
  const parts =
    kind === 'member'
      ? [mine ? copy.memberInviteSent : copy.memberInvite, role]
      : [
          kindText,
          kind === 'app' && appSite(share.url?.trim() ?? ''),
          extension.toUpperCase(),
          !isShareAvailable(share, kind) && copy.gone,
        ];
  return { title, subtitle: parts.filter(Boolean).join(' · ') };
}
