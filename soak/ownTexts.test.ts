/*
 * Turns on `fastTime` and runs the trial with two seeds.
 */
import { fastTime } from '@test/fastTime';
import soak from './ownTexts.soak';

fastTime();

test.each([1, 2])('what two devices write about an account is not lost: %d', soak.trial);
