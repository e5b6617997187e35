/** Names one after the other, as people of a language list them. */
export const joinNames = (names: readonly string[], language: string): string =>
  names.join(/^(zh|ja)/.test(language) ? '、' : ', ');
