const ADDRESS = /^https?:\/\/(?:[^/\\?#]*@)?([^/\\?#]+)/i;

const siteOfAddress = (address: string | null | undefined): string => ADDRESS.exec(address ?? '')?.[1] ?? '';

export const shortSite = (address: string | null | undefined): string =>
  siteOfAddress(address).replace(/^www\./i, '');
