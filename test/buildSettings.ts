/** None, so that each has its default. */
export const buildSettings = {};
