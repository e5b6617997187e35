/** A page with a check that only humans pass. */
export const CHECK = 'https://harbour.example.com/check';

/** The assistant's step there: it hands over to the user. */
export const HANDOFF = {
  input: { action: 'handoff', url: CHECK },
  output: { status: 'waiting_user', url: CHECK },
};
