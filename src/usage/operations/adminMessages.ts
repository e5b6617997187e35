import { parseJson } from '@/lib/parseJson';
import { anything, flag, oneOf, record, text } from '@/lib/readers';

const MAX_MESSAGE_LENGTH = 16_384;
const MAX_ID_LENGTH = 80;

const kindOf = record({ kind: text });
/** These values prove that a message comes from this load of the page and is for this account. */
const pageProof = record({ bridgeNonce: text, ownerId: text, pageUrl: text });
const stateMessage = record({ kind: oneOf('admin-usage-state'), canGoBack: flag });
const requestMessage = record(
  { kind: oneOf('admin-usage-request', 'admin-usage-download', 'admin-usage-link'), id: text },
  {
    method: anything,
    path: anything,
    body: anything,
    responseType: anything,
    downloadPath: anything,
    name: text,
    url: anything,
  },
);

export type AdminRequest = NonNullable<ReturnType<typeof requestMessage>>;

export type AdminUsageMessage =
  | { readonly kind: 'admin-usage-ready' }
  | { readonly kind: 'admin-usage-state'; readonly canGoBack: boolean }
  | AdminRequest;

type PageLoad = { nonce: string; ownerId: string; url: string };

/**
 * Returns null unless the message comes from this load of the page. Only "ready" needs no proof: the page gets
 * its nonce in the answer.
 */
export function readAdminMessage(data: string, page: PageLoad): AdminUsageMessage | null {
  if (data.length > MAX_MESSAGE_LENGTH) return null;
  const message = parseJson(data);
  if (kindOf(message)?.kind === 'admin-usage-ready') return { kind: 'admin-usage-ready' };
  const proof = pageProof(message);
  const isFromPage =
    page.nonce !== '' &&
    proof?.bridgeNonce === page.nonce &&
    proof.ownerId === page.ownerId &&
    proof.pageUrl === page.url;
  if (!isFromPage) return null;
  const pageState = stateMessage(message);
  if (pageState) return pageState;
  const pageRequest = requestMessage(message);
  return pageRequest && pageRequest.id !== '' && pageRequest.id.length <= MAX_ID_LENGTH ? pageRequest : null;
}
