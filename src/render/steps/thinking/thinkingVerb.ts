import type { Translate } from '@/i18n/translation';
import { ideographsIn } from './thoughtHeadline';

const CHINESE_SHARE = 0.15;

/** In a Chinese interface, an English title would look like a mistake. */
export function thoughtMatchesUi(thought: string, language: string): boolean {
  if (!language.startsWith('zh')) return true;
  return ideographsIn(thought) / Math.max(1, thought.replace(/\s/g, '').length) >= CHINESE_SHARE;
}

/** A word like "Thinking", chosen by the reply's key so that it stays the same for one reply. */
export function thinkingVerb(t: Translate, replyKey: string | null | undefined): string {
  const verbs = t('chat.thinkingVerbs')
    .split('|')
    .map((verb) => verb.trim())
    .filter(Boolean);
  let hash = 0;
  for (const character of replyKey ?? '') hash = (Math.imul(hash, 31) + character.charCodeAt(0)) | 0;
  return (verbs.length > 1 && verbs[Math.abs(hash) % verbs.length]) || t('chat.thinking');
}
