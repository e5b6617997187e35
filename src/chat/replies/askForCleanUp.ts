import type { OpenChat } from '@/chat/openChat';
import { send } from '@/chat/sending/send';
import { t } from '@/i18n/translation';

/** The assistant lists what takes the most room. It deletes nothing yet. */
export const askForCleanUp = (chat: OpenChat) =>
  void send(chat, { text: t('billing.storageCleanupRequest') });
