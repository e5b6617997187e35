import { captureException } from './crashReports';

/**
 * An uncaught error, such as in a tap's handler or a timer, ends a release build. Here the app goes on once
 * `hasStarted`; before that, the end lets the updater return to a version that starts.
 */
export function surviveUncaughtErrors(hasStarted: () => boolean) {
  if (__DEV__ || typeof ErrorUtils === 'undefined') return;
  const endApp = ErrorUtils.getGlobalHandler();
  ErrorUtils.setGlobalHandler((error, isFatal) => {
    captureException(error, { where: 'uncaught' });
    if (!hasStarted()) endApp(error, isFatal);
  });
}
