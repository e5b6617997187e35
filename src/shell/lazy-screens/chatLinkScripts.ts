/** Most people who follow a link to a chat have no account and need only these screens. */
export const screens = require.context('../../routes', true, /^\.\/(shared-chat|web\/s\/\[token\])\.tsx$/);

// The import stands here so that the next bundle leaves out the modules of this one.
export const fetchNext = () => import('./linkScripts');
