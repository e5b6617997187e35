import { startService } from './startService';

const DEFAULT_PORTS = [4810, 4811] as const;

/** The service on the command line. DURIV_DEV=1 adds the switches below "/dev". */
async function main() {
  const { DURIV_PORTS, DURIV_DATA, DURIV_WEB, DURIV_DEV } = process.env;
  const [international = DEFAULT_PORTS[0], mainland = DEFAULT_PORTS[1]] =
    DURIV_PORTS?.split(',').map(Number) ?? [];
  const service = await startService({
    ports: [international, mainland],
    dataFolder: DURIV_DATA || '.state',
    webFolder: DURIV_WEB || undefined,
    dev: DURIV_DEV === '1',
  });

  console.log(`
  The app:     ${service.international}
  Sign in as:  anna@example.com, password "password1"
  Second API:  ${service.mainland}

  Ctrl-C ends it.
`);

  const end = async () => {
    await service.close();
    process.exit(0);
  };
  process.once('SIGINT', end);
  process.once('SIGTERM', end);
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
