/**
 * Where files lie that belong to everybody: other folders are the system's, or those of a single app. The address is
 * looked at as it is written, since links and ".." lead out of any folder.
 */
const SHARED_FILE = /^file:\/\/\/(?:storage|sdcard|mnt\/(?:sdcard|media_rw))\/(?!(?:.*\/)?\.\.(?:\/|$))/is;

/** Who serves a content:// address. A user's number may stand before it: "10@app.mail". */
function providerOf(uri: string): string {
  const [, authority = ''] = /^content:\/\/([^/\\?#]*)/i.exec(uri) ?? [];
  return decodeURIComponent(authority).replace(/^.*@/, '').toLowerCase();
}

/**
 * Whether a file that another app names belongs to an app alone. This app's own providers would hand it its own
 * secrets, which would then leave with a message.
 */
export function isPrivateFile(uri: string, appId: string): boolean {
  try {
    if (/^file:/i.test(uri)) return !SHARED_FILE.test(decodeURIComponent(uri));
    const provider = providerOf(uri);
    return provider === appId || provider.startsWith(`${appId}.`);
  } catch {
    return true;
  }
}
