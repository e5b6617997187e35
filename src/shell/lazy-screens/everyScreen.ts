export const screens = require.context('../../routes', true, /\.tsx$/);
