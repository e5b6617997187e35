const ADDRESS = /^https?:\/\/(?:[^/\\?#]*@)?([^/\\?#]+)/i;

const hostOf = (address: string | null | undefined): string => ADDRESS.exec(address ?? '')?.[1] ?? '';

export const shortHost = (address: string | null | undefined): string =>
  hostOf(address).replace(/^www\./i, '');
