import { fastTime } from '@test/fastTime';
import soak from './threadLives.soak';

fastTime();

test.each([1, 6020])('two devices show the same chats in the same projects: %d', soak.trial);
