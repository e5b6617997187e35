export type ConnectorsState = {
  /** Which set of logos belongs to the catalogue. */
  logoRevision: number;
  favorites: { accountId: string; connectorId: string }[];
};

export const seedConnectors = (): ConnectorsState => ({ logoRevision: 1, favorites: [] });
