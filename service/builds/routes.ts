import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import type { Build } from './state';

export function buildRoutes({ state, builds }: Service) {
  const routes = new Hono<ApiEnv>();

  const find = (c: ApiContext) => {
    const account = signedIn(c);
    const build = state.builds.builds.find(
      (one) => one.id === c.req.param('id') && one.accountId === account.id,
    );
    return build ?? refuse(404, 'Job not found');
  };

  const steps = (build: Build) => [
    { tool: 'read_file', path: 'notes.md', status: 'completed' },
    { tool: 'write_file', path: 'report.pdf', status: build.status === 'done' ? 'completed' : 'running' },
  ];

  routes.get('/files/build-status/:id', async (c) => {
    const build = await builds.settled(find(c));
    return c.json({
      status: build.status,
      steps: steps(build),
      ...(build.status === 'done' && {
        title: build.title,
        file_id: build.fileId,
        revision_id: '1',
        file: {
          file: build.path,
          name: 'report.pdf',
          ext: 'pdf',
          mime: 'application/pdf',
          conversation_id: build.conversationId,
        },
      }),
    });
  });

  routes.post('/files/builds/:id/cancel', (c) => {
    const build = find(c);
    if (build.status === 'running') build.status = 'cancelled';
    return c.json({ success: true });
  });

  routes.get('/apps/active-builds', async (c) => {
    const account = signedIn(c);
    const own = state.builds.builds.filter((one) => one.accountId === account.id);
    await Promise.all(own.map(builds.settled));
    const listed = (status: Build['status']) =>
      own
        .filter((one) => one.status === status)
        .map((one) => ({
          jobId: one.id,
          status: one.status,
          conversationId: one.conversationId,
          title: one.title,
          kind: 'generate',
          resourceType: 'file',
        }));
    return c.json({ building: listed('running'), done: listed('done') });
  });

  return routes;
}
