/*
 * Runs two seeds on one shared service and closes it afterwards.
 */
import { fastTime } from '@test/fastTime';
import soak, { end } from './repliesLater.soak';

fastTime();
afterAll(end);

test.each([1, 3])('replies show the same later and elsewhere: %d', soak.trial);
