/** A page that only a human gets past. */
export const CHECK = 'https://harbour.example.com/check';

/** What the assistant does there: it waits for the user. */
export const HANDOFF = {
  input: { action: 'handoff', url: CHECK },
  output: { status: 'waiting_user', url: CHECK },
};
