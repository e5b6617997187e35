/** Brackets, quotes and punctuation end an address, those of Chinese texts too: no gap follows them. */
const SIGN = '[^\\s<>()[\\]"“”‘’（）「」『』【】《》，。；：！？、*`|\\\\]';

/** Some pages have brackets in their names. The punctuation at its end belongs to the sentence. */
const REST = `(?:${SIGN}|\\(${SIGN}*\\))+(?<![.,:;!?'_~])`;

/** An address in a text, behind its "https:". */
export const BEHIND_SCHEME = `//${REST}`;
export const WITH_SCHEME = `https?:${BEHIND_SCHEME}`;
/** The same behind "www.". */
export const BEHIND_WWW = REST;
