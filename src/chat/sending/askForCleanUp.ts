import type { OpenChat } from '@/chat/openChat';
import { t } from '@/i18n/translation';
import { send } from './send';

/** Called when the user's storage is full: the assistant is asked to suggest what can be deleted. */
export const askForCleanUp = (chat: OpenChat) =>
  void send(chat, { text: t('billing.storageCleanupRequest') });
