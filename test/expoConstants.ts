/** Build settings in tests: none given, so every setting has its default. */
export default { expoConfig: { extra: {} } };
