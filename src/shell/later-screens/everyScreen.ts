/** All files of the screen tree. Those of the first screens are there before. */
export const screens = require.context('../../routes', true, /\.tsx$/);
