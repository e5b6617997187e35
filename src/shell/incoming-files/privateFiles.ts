/** Matches files in Android's shared storage. A path with ".." is refused, because it could lead elsewhere. */
const SHARED_FILE = /^file:\/\/\/(?:storage|sdcard|mnt\/(?:sdcard|media_rw))\/(?!(?:.*\/)?\.\.(?:\/|$))/is;

/** Android may put a user number before the provider's name, as in "10@app.mail". */
function providerOf(uri: string): string {
  const [, authority = ''] = /^content:\/\/([^/\\?#]*)/i.exec(uri) ?? [];
  return decodeURIComponent(authority).replace(/^.*@/, '').toLowerCase();
}

/**
 * Another app could share the path of one of this app's private files, which would then be sent with a
 * message.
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
