/** The voice server sends its messages in Chinese and English together: "… / …". */
export function inOneLanguage(message: string, isEnglish: boolean): string {
  const parts = message.split(' / ');
  return (parts.length === 2 && parts[isEnglish ? 1 : 0]?.trim()) || message;
}
