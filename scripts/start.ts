import { spawn } from 'node:child_process';
import { buildForBrowser, WEB_FOLDER } from './webBuild';

/** Runs the app in the browser against the local service, which prints the address. */
async function main() {
  await buildForBrowser();
  const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
    stdio: 'inherit',
    env: { ...process.env, DURIV_WEB: WEB_FOLDER },
  });
  // Ctrl-C reaches the service by itself; this process only waits for its end.
  process.on('SIGINT', () => {});
  process.on('SIGTERM', () => service.kill('SIGTERM'));
  service.on('exit', (code) => process.exit(code ?? 0));
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
