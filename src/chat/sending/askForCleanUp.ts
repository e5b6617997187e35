import type { OpenChat } from '@/chat/openChat';
import { t } from '@/i18n/translation';
import { send } from './send';

/** Asks the assistant what takes up the most storage. Nothing is deleted yet. */
export const askForCleanUp = (chat: OpenChat) =>
  void send(chat, { text: t('billing.storageCleanupRequest') });
