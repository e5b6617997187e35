/*
 * Runs three seeds, each of which tries 1500 random texts.
 */
import soak from './phoneTexts.soak';

test.each([1, 2, 3])('phones show what was written, with its looks: %d', soak.trial);
