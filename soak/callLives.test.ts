/*
 * Runs the call trial for 1 and 2, under fast time.
 */
import { fastTime } from '@test/fastTime';
import soak from './callLives.soak';

fastTime();

test.each([1, 2])('what was typed and said in calls stands in the chat once: %d', soak.trial);
