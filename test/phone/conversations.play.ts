import { CONVERSATIONS } from './addresses';
import { visit } from './visit';

visit(CONVERSATIONS);
