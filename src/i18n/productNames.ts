import { copyLang, type UiLanguage } from './languages';

/** What the app calls itself. */
export const appName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'QEL AI' : '纳沃AI');

/** Who speaks, where messages are quoted or shared. */
export const assistantName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'AI' : 'AI 助手');
