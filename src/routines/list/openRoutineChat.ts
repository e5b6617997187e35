import { openNewChatWith } from '@/chat/requests/chatRoutes';
import type { UiLanguage } from '@/i18n/languages';
import { routineChatTemplate } from '../in-chat/chatTemplate';

export const openRoutineChat = (language: UiLanguage) =>
  openNewChatWith({ createPrefill: routineChatTemplate(language) });
