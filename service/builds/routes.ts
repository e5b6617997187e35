/*
 * Answers clients that poll for jobs, cancel them or list them. Since no timer finishes a job, the
 * status and list routes first let builds.settled complete what is due and only then read the
 * status. Reading one job's status is open to everybody with a role in its chat, while cancelling
 * and dismissing go through find and are left to the account that started it.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { roleIn } from '../chats/access';
import { type ApiContext, type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import { buildSteps, WHY_FAILED } from './builds';
import type { Build } from './state';

/** How long a finished job is still reported. */
const NEWS_MS = 60_000;

export function buildRoutes({ state, builds }: Service) {
  const routes = new Hono<ApiEnv>();

  // Another account's job gets the same 404 as an id that doesn't exist.
  const find = (c: ApiContext) => {
    const account = signedIn(c);
    const build = state.builds.builds.find(
      (one) => one.id === c.req.param('id') && one.accountId === account.id,
    );
    return build ?? refuse(404, 'Job not found');
  };

  /** A job, for everybody who can read its chat. */
  const findSeen = (c: ApiContext) => {
    const { id } = signedIn(c);
    const build = state.builds.builds.find((one) => one.id === c.req.param('id'));
    const chat = state.chats.conversations.find((one) => one.id === build?.conversationId);
    // The owner passes without a look at the chat, so the job stays visible to that account even
    // when the chat is no longer found.
    const isSeen = build && (build.accountId === id || (chat && roleIn(chat, id)));
    return isSeen ? build : refuse(404, 'Job not found');
  };

  const buildsOf = async ({ id }: Account) => {
    const own = state.builds.builds.filter((one) => one.accountId === id);
    // Passes settled on as a bare function, which works because it uses no "this" and ignores the
    // index that map adds.
    await Promise.all(own.map(builds.settled));
    return own;
  };

  for (const path of ['/files/build-status/:id', '/apps/generate-status/:id', '/apps/chat-status/:id']) {
    routes.get(path, async (c) => {
      const build = await builds.settled(findSeen(c));
      // These are undefined until the job is done, because the result starts as an empty object;
      // they are used only in the "done" part below.
      const { file, fileId, url, turnCost } = build.result;
      return c.json({
        status: build.status,
        steps: buildSteps(build),
        ...(build.status === 'failed' && { error: WHY_FAILED }),
        ...(build.status === 'done' && {
          title: build.title,
          revision_id: '1',
          turn_cost: turnCost,
          ...(build.kind === 'file'
            ? { file_id: fileId, file }
            : { app: { app_url: url, title: build.title } }),
        }),
      });
    });
  }

  for (const path of ['/files/builds/:id/cancel', '/apps/builds/:id/cancel']) {
    routes.post(path, (c) => {
      builds.cancel(find(c));
      return c.json({ success: true });
    });
  }

  /** The chat about an app: a question and a reply for each change. */
  routes.get('/apps/:id/chat', (c) => {
    const account = signedIn(c);
    // Looks at the appId in the result, which both a first build and a later change fill in on
    // delivery. Jobs without a result are therefore left out.
    const own = state.builds.builds.filter(
      (one) => one.accountId === account.id && one.result.appId === c.req.param('id'),
    );
    return c.json(
      own.flatMap((build) => [
        { role: 'user', content: build.title },
        {
          role: 'assistant',
          jobId: build.id,
          revisionId: '1',
          steps: buildSteps(build),
          status: build.status,
        },
      ]),
    );
  });

  routes.get('/apps/active-builds', async (c) => {
    const account = signedIn(c);
    const own = await buildsOf(account);
    const listed = (status: Build['status']) =>
      own
        .filter((one) => one.status === status && Date.now() - (one.endedAt ?? Date.now()) < NEWS_MS)
        .map((one) => ({
          jobId: one.id,
          status: one.status,
          conversationId: one.conversationId,
          title: one.title,
          kind: one.appId ? 'chat' : 'generate',
          resourceType: one.kind,
        }));
    return c.json({ building: listed('running'), done: listed('done') });
  });

  routes.get('/apps/generate-jobs', async (c) => {
    const own = await buildsOf(signedIn(c));
    return c.json(
      own
        .filter((one) => one.kind === 'app' && one.status !== 'cancelled' && !one.dismissed)
        .map((one) => ({
          job_id: one.id,
          app_id: one.appId,
          status: one.status,
          title: one.title,
          ...(one.status === 'failed' && { error: WHY_FAILED }),
        })),
    );
  });

  routes.delete('/apps/generate-jobs/:id', (c) => {
    // Only hides the job from the list above; its record stays, and its status can still be asked
    // for.
    find(c).dismissed = true;
    return c.json({ success: true });
  });

  return routes;
}
