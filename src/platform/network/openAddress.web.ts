/** Opens web pages in a new tab. Mail and phone links are left to the browser. */
export const openAddress = async (address: string): Promise<void> => {
  if (/^https?:/i.test(address)) window.open(address, '_blank', 'noopener,noreferrer');
  else window.location.assign(address);
};
