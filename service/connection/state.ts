type ConnectionState = {
  net: 'cn' | 'global' | null;
  /** The mainland origin may be used. */
  appApiCn: boolean;
  /** Conversations may be stored at either site. */
  appSite: boolean;
};

export const seedConnection = (): ConnectionState => ({ net: 'global', appApiCn: true, appSite: false });
