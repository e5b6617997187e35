export { ErrorBoundary } from '@/shell/CrashScreen';
export { RootLayout as default } from '@/shell/RootLayout';

/** Lies below a page that was opened by a link, so that going back from there leads into the app. */
export const unstable_settings = { initialRouteName: 'index' };
