/** All screens; of these, a web build's second script holds what the first does not. */
export const screens = require.context("../app", true, /\.tsx$/);
