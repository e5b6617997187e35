import { openNewChatWith } from '@/chat/requests/chatRoutes';
import type { UiLanguage } from '@/i18n/languages';
import { routineChatTemplate } from '../in-chat/chatTemplate';

/** Opens a new chat with a text that asks for a routine and has blanks to fill in. */
export const openRoutineChat = (language: UiLanguage) =>
  openNewChatWith({ createPrefill: routineChatTemplate(language) });
