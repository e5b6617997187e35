/*
 * Plays the imported trial with 1 and 2, after calling `fastTime`.
 */
import { fastTime } from '@test/fastTime';
import soak from './roomLives.soak';

fastTime();

test.each([1, 2])('what two people give each other is there once, on every device: %d', soak.trial);
