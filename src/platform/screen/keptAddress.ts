/** A phone shows no address. */
export const useKeptAddress = () => {};
