/** All screens. The bundler leaves out modules that were already loaded. */
export const screens = require.context('../../routes', true, /\.tsx$/);
