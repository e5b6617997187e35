import { fastTime } from '@test/fastTime';
import soak, { end } from './typedTexts.soak';

fastTime();
afterAll(end);

test.each([1, 2, 3])('what was typed is neither lost nor sent twice: %d', soak.trial);
