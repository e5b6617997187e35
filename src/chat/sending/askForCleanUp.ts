import type { OpenChat } from '@/chat/openChat';
import { t } from '@/i18n/translation';
import { send } from './send';

/** Nothing is deleted yet: the assistant lists what takes up the most storage. */
export const askForCleanUp = (chat: OpenChat) =>
  void send(chat, { text: t('billing.storageCleanupRequest') });
