/*
 * Runs three seeds, then closes the world they shared.
 */
import { fastTime } from '@test/fastTime';
import soak, { end } from './chatLives.soak';

fastTime();
afterAll(end);

test.each([1, 2, 3])('two devices agree with the server in the end: %d', soak.trial);
