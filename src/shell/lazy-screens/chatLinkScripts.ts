/** Screens for links to a chat. Most people who follow one have no account and need nothing else. */
export const screens = require.context('../../routes', true, /^\.\/(shared-chat|web\/s\/\[token\])\.tsx$/);

// Imported from here, the next bundle leaves out modules that this one contains.
export const fetchNext = () => import('./linkScripts');
