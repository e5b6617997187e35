import { session } from '@/api/session/session';
import { parseUrl } from '@/lib/parseUrl';
import { randomUuid } from '@/platform/system/random';
import { creditUnit } from '@/usage/credits/creditUnit';
import { createAdminUsageFiles } from './adminFiles';
import { readAdminMessage } from './adminMessages';
import { createAdminRequests } from './adminRequests';

type BridgeOptions = {
  ownerId: string;
  url: string;
  send: (text: string) => void;
  onReady: () => void;
  onCanGoBack: (canGoBack: boolean) => void;
};

/**
 * Exchanges messages with the operators' web page, which has no storage or cookies and gets all data through
 * the app. Each load of the page has its own nonce, so that answers for an earlier load are dropped.
 */
export function createAdminBridge({ ownerId, url, send, onReady, onCanGoBack }: BridgeOptions) {
  const files = createAdminUsageFiles(ownerId);
  let nonce = '';
  let isOpen = true;
  const isCurrent = () => isOpen && session.getUserId() === ownerId;

  const sendMessage = (message: Readonly<Record<string, unknown>>) => {
    if (!nonce || !isCurrent()) return;
    send(JSON.stringify({ ...message, creditUnit: creditUnit(), bridgeNonce: nonce, ownerId }));
  };
  const requests = createAdminRequests({
    ownerId,
    files,
    answer: (id, answer) => sendMessage({ kind: 'admin-usage-response', id, ...answer }),
  });

  return {
    /** Call whenever the page has loaded. Requests from an earlier load get no answer. */
    startPageLoad() {
      requests.cancelAll();
      nonce = randomUuid();
    },
    sendMessage,
    receive(data: string, origin: string) {
      if (origin !== parseUrl(url)?.origin || !isCurrent()) return;
      const message = readAdminMessage(data, { nonce, ownerId, url });
      if (message?.kind === 'admin-usage-ready') onReady();
      else if (message?.kind === 'admin-usage-state') onCanGoBack(message.canGoBack);
      else if (message) void requests.handle(message);
    },
    close() {
      isOpen = false;
      requests.cancelAll();
      void files.dispose();
    },
  };
}
