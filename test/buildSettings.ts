/** No build settings, so that each has its default. */
export default { expoConfig: { extra: {} } };
