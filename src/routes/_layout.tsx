export { ErrorBoundary } from '@/shell/CrashScreen';
export { RootLayout as default } from '@/shell/RootLayout';
