/** Pages open beside the app, which goes on. Only mail and calls leave it to the browser what happens. */
export const openAddress = async (address: string): Promise<void> => {
  if (/^https?:/i.test(address)) window.open(address, '_blank', 'noopener,noreferrer');
  else window.location.assign(address);
};
