/** A character inside a URL. Chinese punctuation ends a URL too, because no space follows there. */
const URL_CHARACTER = '[^\\s<>()[\\]"“”‘’（）「」『』【】《》，。；：！？、*`|\\\\]';

/** A URL may contain pairs of brackets. Punctuation at its end belongs to the sentence. */
const REST_OF_URL = `(?:${URL_CHARACTER}|\\(${URL_CHARACTER}*\\))+(?<![.,:;!?'_~])`;

// The following are sources of regular expressions.

export const AFTER_SCHEME = `//${REST_OF_URL}`;
export const WITH_SCHEME = `https?:${AFTER_SCHEME}`;
export const AFTER_WWW = REST_OF_URL;
