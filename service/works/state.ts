export type WorksState = {
  /** When an account last opened a file. */
  opened: { accountId: string; fileId: string; at: string }[];
};

export const seedWorks = (): WorksState => ({ opened: [] });
