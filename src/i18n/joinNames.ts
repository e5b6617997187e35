export const joinNames = (names: readonly string[], language: string): string =>
  names.join(/^(zh|ja)/.test(language) ? '、' : ', ');
