import type { ChatRow, ReplyErrorKind } from '@/conversations/transcript/chatRow';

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
