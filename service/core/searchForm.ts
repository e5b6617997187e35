/** Lower case without accents, with unchanged offsets. */
export const searchForm = (text: string): string =>
  text
    .normalize('NFC')
    .toLowerCase()
    .replace(/[à-ɏḁ-ỿ]/g, (letter) => (letter === 'đ' ? 'd' : letter.normalize('NFD').charAt(0)));
