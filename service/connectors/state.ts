type ConnectorsState = {
  /** Changes with the logos, so that clients load them again. */
  logoRevision: number;
  favorites: { accountId: string; connectorId: string }[];
};

export const seedConnectors = (): ConnectorsState => ({ logoRevision: 1, favorites: [] });
