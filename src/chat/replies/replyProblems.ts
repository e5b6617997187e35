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

export const problemText = ({ errorMessage, errorKind = 'reply' }: ChatRow, t: Translate) =>
  errorMessage || t(REASONS[errorKind]);

type Problem = Pick<ChatRow, 'errored' | 'errorKind'>;

const SITE: readonly (ReplyErrorKind | undefined)[] = ['site', 'site_consent'];
const OWN_ACTION: readonly (ReplyErrorKind | undefined)[] = [
  ...SITE,
  'device',
  'attachment_unsupported',
  'attachment_unreadable',
  'balance',
];

/** Whether the reply failed because the chat is stored in the other region (mainland or international). */
export const isSiteError = ({ errored, errorKind }: Problem) => errored === true && SITE.includes(errorKind);

export const blocksActions = ({ errored, errorKind }: Problem) =>
  errored === true && OWN_ACTION.includes(errorKind);
