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

const SITE_ERRORS: readonly (ReplyErrorKind | undefined)[] = ['site', 'site_consent'];
const ERRORS_WITH_OWN_BUTTON: readonly (ReplyErrorKind | undefined)[] = [
  ...SITE_ERRORS,
  'device',
  'attachment_unsupported',
  'attachment_unreadable',
  'balance',
];

/** Whether the reply failed because the chat is stored in the other region (mainland or international). */
export const isSiteError = ({ errored, errorKind }: Problem) =>
  errored === true && SITE_ERRORS.includes(errorKind);

/** Whether the error has a button of its own, for instance to get credits. "Regenerate" would fail again. */
export const errorHasButton = ({ errored, errorKind }: Problem) =>
  errored === true && ERRORS_WITH_OWN_BUTTON.includes(errorKind);
