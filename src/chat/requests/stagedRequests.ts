import { createHandover } from './handover';

const requests = createHandover<string>();

/**
 * Keeps a request that the next chat sends at once. The route contains only its key, so that a link from
 * outside can't send anything.
 */
export const stageRequest = requests.put;
export const takeRequest = requests.take;
