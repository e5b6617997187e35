/*
 * Runs the routine trial as two tests, with seeds 1 and 2.
 */
import { fastTime } from '@test/fastTime';
import soak from './routineLives.soak';

fastTime();

test.each([1, 2])('routines are what their user wanted last, on every device: %d', soak.trial);
