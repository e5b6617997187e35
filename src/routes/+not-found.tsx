import { Redirect } from 'expo-router';

/** Links of older or newer versions of the app lead to its start page. */
export default function NotFound() {
  return <Redirect href="/" />;
}
