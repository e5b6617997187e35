/*
 * Runs the imported trial with 1 and 2, then `end`.
 */
import { fastTime } from '@test/fastTime';
import soak, { end } from './writtenTexts.soak';

fastTime();
afterAll(end);

test.each([1, 2])('nothing that a user writes is lost, doubled or elsewhere: %d', soak.trial);
