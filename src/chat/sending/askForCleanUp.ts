import type { OpenChat } from '@/chat/openChat';
import { t } from '@/i18n/translation';
import { send } from './send';

export const askForCleanUp = (chat: OpenChat) =>
  void send(chat, { text: t('billing.storageCleanupRequest') });
