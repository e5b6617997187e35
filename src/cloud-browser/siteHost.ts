/** "https://user@www.example.com/path" becomes "example.com"; other text becomes "". */
export function siteHost(address: string | null | undefined): string {
  const host = /^https?:\/\/(?:[^/\\?#]*@)?([^/\\?#]+)/i.exec(address ?? '')?.[1] ?? '';
  return host.replace(/^www\./i, '');
}
