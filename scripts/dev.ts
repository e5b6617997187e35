import { spawn } from 'node:child_process';

/** Metro with fast refresh, and the local service beside it. */
const options = { stdio: 'inherit', shell: process.platform === 'win32' } as const;
const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
  ...options,
  env: { ...process.env, DURIV_DEV: '1' },
});
const metro = spawn('npx', ['expo', 'start', '--web', ...process.argv.slice(2)], options);

const stop = () => {
  service.kill('SIGTERM');
  metro.kill('SIGTERM');
};
process.on('SIGINT', () => {});
process.on('SIGTERM', stop);
service.on('exit', stop);
metro.on('exit', (code) => {
  service.kill('SIGTERM');
  process.exit(code ?? 0);
});
