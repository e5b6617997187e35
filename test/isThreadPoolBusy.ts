/**
 * Whether file or DNS requests run in Node's thread pool. A fast clock stands still meanwhile, since a slow
 * disk would cost the app minutes.
 */
export const isThreadPoolBusy = () =>
  process.getActiveResourcesInfo().some((name) => /^(FSReq|GetAddrInfo)/.test(name));
