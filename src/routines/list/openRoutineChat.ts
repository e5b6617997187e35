import { openNewChatWith } from '@/chat/requests/chatRoutes';
import type { UiLanguage } from '@/i18n/languages';
import { routineChatTemplate } from '../in-chat/chatTemplate';

/** A new chat that begins with the request for a routine. */
export const openRoutineChat = (language: UiLanguage) =>
  openNewChatWith({ createPrefill: routineChatTemplate(language) });
