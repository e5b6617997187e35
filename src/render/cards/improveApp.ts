type ImprovableApp = {
  id: string;
  token: string;
  title: string;
  url: string;
  origin_conversation_id: string | null;
};

let handOver: (app: ImprovableApp) => void = () => {};

/** Called when the app starts, because cards can't import the chat themselves. */
export const connectAppImprovement = (take: typeof handOver) => {
  handOver = take;
};

export const improveApp = (app: ImprovableApp) => handOver(app);
