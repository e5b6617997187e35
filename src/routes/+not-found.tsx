import { Redirect } from 'expo-router';

/** An address of an older or newer version leads to where the app would start. */
export default function NotFound() {
  return <Redirect href="/" />;
}
