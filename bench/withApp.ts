/*
 * Builds the web app, runs it for one measurement and closes it even if that fails.
 */
import { type RunningApp, runApp } from '../e2e/app';
import { buildForBrowser } from '../scripts/webBuild';

export async function withApp<T>(measure: (app: RunningApp) => Promise<T>): Promise<T> {
  await buildForBrowser(() => {});
  const app = await runApp();
  try {
    return await measure(app);
  } finally {
    await app.close();
  }
}
