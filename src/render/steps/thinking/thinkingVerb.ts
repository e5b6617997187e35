import type { Translate } from '@/i18n/translation';
import { ideographsIn } from './thoughtHeadline';

const CHINESE_SHARE = 0.15;

/** A title in another script than the interface would stand out like a mistake. */
export function thoughtMatchesUi(thought: string, language: string): boolean {
  if (!language.startsWith('zh')) return true;
  return ideographsIn(thought) / Math.max(1, thought.replace(/\s/g, '').length) >= CHINESE_SHARE;
}

/** A word for thinking: always the same for one reply, so that it doesn't change while somebody looks. */
export function thinkingVerb(t: Translate, replyKey: string | null | undefined): string {
  const verbs = t('chat.thinkingVerbs')
    .split('|')
    .map((verb) => verb.trim())
    .filter(Boolean);
  let hash = 0;
  for (const character of replyKey ?? '') hash = (Math.imul(hash, 31) + character.charCodeAt(0)) | 0;
  return (verbs.length > 1 && verbs[Math.abs(hash) % verbs.length]) || t('chat.thinking');
}
