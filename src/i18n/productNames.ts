/*
 * Names the app and its assistant: one form for both Chinese languages, the English form for the
 * others, Japanese included.
 */
import { copyLang, type UiLanguage } from './languages';

export const appName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'QEL AI' : '纳沃AI');

export const assistantName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'AI' : 'AI 助手');
