/*
 * Runs two seeds; each trial closes its own world.
 */
import { fastTime } from '@test/fastTime';
import soak from './computerLives.soak';

fastTime();

test.each([1, 2])('computers end as they were left: %d', soak.trial);
