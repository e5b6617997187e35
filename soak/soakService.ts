/*
 * Starts a service on a temporary data folder, points apps loaded later at its origins and sets
 * its speed. The caller gets `dev` for control requests and has to call `close` at the end.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startService } from '../service/startService';

export async function startSoakService(charactersPerSecond: number) {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-soak-'));
  const service = await startService({ ports: [0, 0], dataFolder: folder, dev: true });
  const { international, mainland } = service;
  /** Apps loaded from now on talk to this service. */
  const use = () =>
    Reflect.set(globalThis, 'durivSettings', {
      internationalOrigin: international,
      mainlandOrigin: mainland,
    });
  use();

  const dev = async (name: string, body: object = {}): Promise<unknown> => {
    const answer = await fetch(`${international}/dev/${name}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
    return answer.json();
  };
  await dev('speed', { characters_per_second: charactersPerSecond });
  return {
    international,
    mainland,
    use,
    dev,
    async close() {
      await service.close();
      // The folder goes only after the service has closed; `force` accepts that it is already
      // gone.
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
export type SoakService = Awaited<ReturnType<typeof startSoakService>>;
