export { ErrorBoundary } from '@/shell/CrashScreen';
export { RootLayout as default } from '@/shell/RootLayout';

/** Puts the index page below a page that was opened by a link, so that "back" leads into the app. */
export const unstable_settings = { initialRouteName: 'index' };
