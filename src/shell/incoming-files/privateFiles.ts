/**
 * Folders for files that every app may read. The path is compared as written, because links and ".." could
 * lead elsewhere.
 */
const SHARED_FILE = /^file:\/\/\/(?:storage|sdcard|mnt\/(?:sdcard|media_rw))\/(?!(?:.*\/)?\.\.(?:\/|$))/is;

/** The provider of a content:// URI. A user number may precede the name, as in "10@app.mail". */
function providerOf(uri: string): string {
  const [, authority = ''] = /^content:\/\/([^/\\?#]*)/i.exec(uri) ?? [];
  return decodeURIComponent(authority).replace(/^.*@/, '').toLowerCase();
}

/**
 * Whether a file belongs to one app alone. Another app could name a private file of this app, which would
 * then be sent with a message.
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
