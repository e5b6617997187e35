const NAMELESS = ['text', 'txt', 'plain', 'plaintext', 'none', 'code'];

export function languageLabel(language: string): string {
  const name = language.toLowerCase();
  return NAMELESS.includes(name) ? '' : name;
}

/** Slides made with reveal.js. */
const SLIDES = /reveal\.(?:js|css)|class\s*=\s*(?:"reveal"|'reveal')|Reveal\s*\.\s*initialize/i;

export const isSlideDeck = (language: string, code: string): boolean =>
  language.toLowerCase() === 'html' && SLIDES.test(code);
