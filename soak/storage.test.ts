/*
 * Runs the storage trial as five tests, with seeds 1 to 5.
 */
import soak from './storage.soak';

test.each([1, 2, 3, 4, 5])('nothing accepted is lost when the app dies while writing: %d', soak.trial);
