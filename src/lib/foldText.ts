/** "manana" finds "mañana", and "ha noi" "Hà Nội". Every letter keeps its place. */
export const withoutAccents = (text: string): string =>
  text.replace(/[à-ɏḁ-ỿ]/g, (letter) => (letter === 'đ' ? 'd' : letter.normalize('NFD').charAt(0)));

/** For searches: full-width letters, capitals, accents and outer spaces make no difference. */
export const foldText = (text: string | null | undefined): string =>
  withoutAccents((text ?? '').normalize('NFKC').trim().toLocaleLowerCase());
