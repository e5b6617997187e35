/*
 * Runs five seeds, with three replies in each trial.
 */
import soak from './replyActivity.soak';

test.each([1, 2, 3, 4, 5])(
  'replies that come twice, late and with gaps end as they were written: %d',
  soak.trial,
);
