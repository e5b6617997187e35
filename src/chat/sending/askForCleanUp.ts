import type { OpenChat } from '@/chat/openChat';
import { t } from '@/i18n/translation';
import { send } from './send';

/** The assistant lists what takes the most room. It deletes nothing yet. */
export const askForCleanUp = (chat: OpenChat) =>
  void send(chat, { text: t('billing.storageCleanupRequest') });
