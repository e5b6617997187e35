import { createHandover } from './handover';

const requests = createHandover<string>();

/** Leaves a request for the chat that opens next, which sends it. A link can't name one: only its key is in the route. */
export const stageRequest = requests.leave;
export const takeRequest = requests.take;
