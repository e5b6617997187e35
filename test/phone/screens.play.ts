import { OTHER_SCREENS } from './addresses';
import { visit } from './visit';

visit(OTHER_SCREENS);
