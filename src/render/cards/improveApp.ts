type ImprovableApp = {
  id: string;
  token: string;
  title: string;
  url: string;
  origin_conversation_id: string | null;
};

let startImprovement: (app: ImprovableApp) => void = () => {};

/** The chat connects itself when the app starts, because cards can't import the chat. */
export const connectAppImprovement = (start: typeof startImprovement) => {
  startImprovement = start;
};

export const improveApp = (app: ImprovableApp) => startImprovement(app);
