/**
 * Builds a call's fixed answer, Chinese for languages starting with "zh", otherwise English; it
 * quotes the text, and an empty picture leaves its sentence out.
 */
type Heard = { text: string; language: string; picture: string };

export function answerTo({ text, language, picture }: Heard): string {
  const said = text.length > 80 ? `${text.slice(0, 80)}…` : text;
  if (language.startsWith('zh')) {
    const seen = picture && `我看到一张 ${picture} 的画面。`;
    return `你说：“${said}”。${seen}今天港口里有十二艘船，风很小，渡轮准点。`;
  }
  const seen = picture && `I see a picture of ${picture}. `;
  return `You said: “${said}” ${seen}There are twelve boats in the harbour today, the wind is light, and the ferry is on time.`;
}
