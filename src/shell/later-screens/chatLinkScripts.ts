/** What people see who follow a link to a chat: most of them have no account, and wait for nothing else. */
export const screens = require.context('../../routes', true, /^\.\/(shared-chat|web\/s\/\[token\])\.tsx$/);

// Asked for here, the next scripts come without what is here already.
export const fetchNext = () => import('./linkScripts');
