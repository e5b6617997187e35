/** What the health answers tell about the caller's network and about the two sites. */
export type ConnectionState = {
  net: 'cn' | 'global' | null;
  /** The mainland origin may be used. */
  appApiCn: boolean;
  /** Conversations may live at either site. */
  appSite: boolean;
};

export const seedConnection = (): ConnectionState => ({ net: 'global', appApiCn: true, appSite: false });
