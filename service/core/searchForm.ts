/** Small letters without accents, each at its place in a composed text: people search as they type. */
export const searchForm = (text: string): string =>
  text
    .normalize('NFC')
    .toLowerCase()
    .replace(/[à-ɏḁ-ỿ]/g, (letter) => (letter === 'đ' ? 'd' : letter.normalize('NFD').charAt(0)));
