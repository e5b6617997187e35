/** A character inside a URL. Chinese punctuation ends a URL too, because no space follows there. */
const SIGN = '[^\\s<>()[\\]"“”‘’（）「」『』【】《》，。；：！？、*`|\\\\]';

/** A URL may contain pairs of brackets. Punctuation at its end belongs to the sentence. */
const REST = `(?:${SIGN}|\\(${SIGN}*\\))+(?<![.,:;!?'_~])`;

/** What follows "https:" in a URL. */
export const BEHIND_SCHEME = `//${REST}`;
export const WITH_SCHEME = `https?:${BEHIND_SCHEME}`;
/** What follows "www." in a URL. */
export const BEHIND_WWW = REST;
