/**
 * Whether files or addresses are being looked up, which goes on beside the process. A clock that runs fast stands still
 * meanwhile: else a slow disk would cost the app minutes.
 */
export const worksBeside = () =>
  process.getActiveResourcesInfo().some((name) => /^(FSReq|GetAddrInfo)/.test(name));
