import { hide, preventAutoHideAsync } from 'expo-splash-screen';

/** Returns a function that removes the logo. Without this, it goes once React has rendered anything. */
export function keepStartLogo(): () => void {
  void preventAutoHideAsync();
  // Android draws a frame later than React renders.
  return () => requestAnimationFrame(hide);
}
