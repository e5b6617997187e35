/** Where Android keeps what belongs to single apps, also on a card that it took in as its own. Another app has no business naming a file there. */
const PRIVATE_FOLDERS = /^\/(data|proc|dev|mnt\/expand)(\/|$)/i;

/** Of an address such as "file:///sdcard/a/../b.txt": "/sdcard/b.txt". */
function plainPath(uri: string): string {
  const steps: string[] = [];
  for (const step of decodeURIComponent(new URL(uri).pathname).split('/')) {
    if (step === '..') steps.pop();
    else if (step && step !== '.') steps.push(step);
  }
  return `/${steps.join('/')}`;
}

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
    if (/^file:/i.test(uri)) return PRIVATE_FOLDERS.test(plainPath(uri));
    const provider = providerOf(uri);
    return provider === appId || provider.startsWith(`${appId}.`);
  } catch {
    return true;
  }
}
