import type { ChatRow, ReplyErrorKind } from '@/conversations/transcript/chatRow';
import type { TextKey, Translate } from '@/i18n/translation';

const REASONS: Readonly<Record<ReplyErrorKind, TextKey>> = {
  reply: 'chat.replyBrokeOff',
  network: 'chat.replyFailedNetwork',
  balance: 'billing.limitReached',
  device: 'chat.localDeviceOffline',
  site: 'settings.crossSiteUnavailable',
  site_consent: 'settings.crossSiteNeeded',
  model_busy: 'chat.modelBusy',
  account_switched: 'chat.accountSwitched',
  attachment_unsupported: 'errors.attachmentUnsupported',
  attachment_unreadable: 'errors.attachmentUnreadable',
};

/** Why a reply failed. */
export const problemText = ({ errorMessage, errorKind = 'reply' }: ChatRow, t: Translate) =>
  errorMessage || t(REASONS[errorKind]);

type Problem = Pick<ChatRow, 'errored' | 'errorKind'>;

const SITE: readonly (ReplyErrorKind | undefined)[] = ['site', 'site_consent'];
/** Nothing was answered, and asking again in the same way won't help. */
const OWN_ACTION: readonly (ReplyErrorKind | undefined)[] = [
  ...SITE,
  'device',
  'attachment_unsupported',
  'attachment_unreadable',
  'balance',
];

/** The chat is kept at the other site. */
export const isSiteError = ({ errored, errorKind }: Problem) => errored === true && SITE.includes(errorKind);

/** The notice below the reply offers what helps instead of the usual actions. */
export const blocksActions = ({ errored, errorKind }: Problem) =>
  errored === true && OWN_ACTION.includes(errorKind);
