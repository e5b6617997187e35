import { run } from './processes';

/** The merged Android manifest of `app.config.ts` and the libraries' plugins, as JSON. */
export async function androidManifest(settings: Readonly<Record<string, string>> = {}): Promise<string> {
  const { ok, output } = await run({
    name: 'manifest',
    command: 'expo config --type introspect --json',
    env: settings,
  });
  if (!ok) throw new Error(output);
  const { _internal } = JSON.parse(output.slice(output.indexOf('{')));
  return JSON.stringify(_internal.modResults.android.manifest);
}
