/**
 * Records when accounts last opened documents; the list starts empty.
 */
type WorksState = {
  opened: { accountId: string; fileId: string; at: string }[];
};

export const seedWorks = (): WorksState => ({ opened: [] });
