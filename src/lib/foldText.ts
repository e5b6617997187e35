/** For searches: full-width letters, capitals and outer spaces make no difference. */
export const foldText = (text: string | null | undefined): string =>
  (text ?? '').normalize('NFKC').trim().toLocaleLowerCase();
