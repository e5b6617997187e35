import { servicePorts } from './ports';
import { startService } from './startService';

/** Runs the service from the command line. DURIV_DEV=1 adds the `/dev` switches. */
async function main() {
  const { DURIV_DATA, DURIV_WEB, DURIV_DEV } = process.env;
  const service = await startService({
    ports: servicePorts(),
    dataFolder: DURIV_DATA || '.state',
    webFolder: DURIV_WEB || undefined,
    dev: DURIV_DEV === '1',
  });

  // Without a build, a development server serves the app.
  console.log(`
  ${DURIV_WEB ? 'The app:   ' : 'First API: '}  ${service.international}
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
