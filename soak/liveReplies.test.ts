/*
 * Runs three seeds, then closes the world they shared.
 */
import { fastTime } from '@test/fastTime';
import soak, { end } from './liveReplies.soak';

fastTime();
afterAll(end);

test.each([1, 2, 3])('replies over bad connections end as over good ones: %d', soak.trial);
