export type ImprovableApp = {
  id: string;
  token: string;
  title: string;
  url: string;
  /** Where the app was made. */
  origin_conversation_id: string | null;
};

let handOver: (app: ImprovableApp) => void = () => {};

/** The chat takes over from here: the shell joins it to the cards at start. */
export const connectAppImprovement = (take: typeof handOver) => {
  handOver = take;
};

export const improveApp = (app: ImprovableApp) => handOver(app);
