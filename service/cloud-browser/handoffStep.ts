/** A page with a check that only humans pass. */
export const CHECK = 'https://harbour.example.com/check';

/** The step with which the assistant hands that page over to the user. */
export const HANDOFF = {
  input: { action: 'handoff', url: CHECK },
  output: { status: 'waiting_user', url: CHECK },
};
