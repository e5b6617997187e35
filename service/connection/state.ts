/** The caller's network and the state of the two sites, as the health check reports them. */
export type ConnectionState = {
  net: 'cn' | 'global' | null;
  /** The mainland origin may be used. */
  appApiCn: boolean;
  /** Conversations may be stored at either site. */
  appSite: boolean;
};

export const seedConnection = (): ConnectionState => ({ net: 'global', appApiCn: true, appSite: false });
