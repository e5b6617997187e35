/*
 * Serves storage use, deletion of notes and attachments, and automatic cleanup for the signed-in
 * account, plus a switch for the storage limit. Cleanup settings are one entry per account,
 * created on first use. A GET with days previews what would go; a PUT saves the period, deletes
 * matching items in the same request and adds their counts to a running total.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse } from '../core/http';
import type { Service } from '../core/service';
import { NOTHING_FREED } from './state';
import { countsOf, deleteUntouched, storageRecord, untouched } from './stored';

const CHOICES = [30, 90, 365];
/** The answer for this choice is late: by then the app must ignore it. */
const SLOW_PERIOD = 365;
const SLOW_MS = 2000;

export function storageRoutes(service: Service) {
  const { state, files } = service;
  const routes = new Hono<ApiEnv>();

  routes.get('/me/storage-usage', (c) => c.json(storageRecord(state, signedIn(c))));

  // An item's fate decides the answer: refused keeps it and gives 500, gone removes it yet gives
  // 404. An id that matches nothing leaves the list as it was and also gets 404.
  const removeStored = (c: ApiContext, kind: string) => {
    const { id: accountId } = signedIn(c);
    const { usage } = state;
    const thing = usage.stored.find(
      (one) => one.accountId === accountId && one.kind === kind && one.id === c.req.param('id'),
    );
    if (thing?.fate === 'refused') return refuse(500, 'It can’t be deleted');
    usage.stored = usage.stored.filter((one) => one !== thing);
    return thing && thing.fate !== 'gone' ? c.json({ success: true }) : refuse(404, 'Not found');
  };

  routes.delete('/notes/:id', (c) => removeStored(c, 'note'));

  routes.delete('/me/storage-usage/attachments/:id', (c) => {
    const { id } = signedIn(c);
    // The library is searched first; only a miss there falls through to the stored items.
    const file = state.files.library.find((one) => one.accountId === id && one.id === c.req.param('id'));
    if (!file) return removeStored(c, 'attachment');
    files.deleteLibraryFile(file);
    state.files.library = state.files.library.filter((one) => one !== file);
    return c.json({ success: true });
  });

  const cleanupOf = (accountId: string) => {
    const { cleanups } = state.usage;
    const known = cleanups.find((one) => one.accountId === accountId);
    const cleanup = known ?? { accountId, days: 0, freed: NOTHING_FREED };
    if (!known) cleanups.push(cleanup);
    return cleanup;
  };

  routes.get('/me/auto-cleanup', async (c) => {
    const account = signedIn(c);
    const { days, freed } = cleanupOf(account.id);
    // Without a usable number this is 0, and the answer has no preview.
    const asked = Number(c.req.query('days')) || 0;
    if (asked === SLOW_PERIOD) await new Promise((resolve) => setTimeout(resolve, SLOW_MS));
    const preview = asked > 0 && { days: asked, ...countsOf(untouched(state, account, asked)) };
    return c.json({ days, choices: CHOICES, freed, ...(preview && { preview }) });
  });

  routes.put('/me/auto-cleanup', async (c) => {
    const account = signedIn(c);
    const days = Number((await readBody(c)).days);
    // 0 turns cleanup off, so it passes without being one of the choices.
    if (days !== 0 && !CHOICES.includes(days)) return refuse(400, 'No such period');
    const cleanup = cleanupOf(account.id);
    cleanup.days = days;
    const old = days > 0 ? untouched(state, account, days) : null;
    const cleaned = old ? countsOf(old) : NOTHING_FREED;
    if (old) deleteUntouched(service, old);
    const { freed } = cleanup;
    // A new object, because freed may be the shared NOTHING_FREED; adding to that in place would
    // change the starting total of other accounts.
    cleanup.freed = {
      chats: freed.chats + cleaned.chats,
      files: freed.files + cleaned.files,
      bytes: freed.bytes + cleaned.bytes,
      workspace: { items: freed.workspace.items + cleaned.workspace.items },
    };
    return c.json({ days, choices: CHOICES, freed: cleanup.freed, cleaned });
  });

  return routes;
}

export function storageSwitches({ state, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/storage', async (c) => {
    const limit = Number((await readBody(c)).limit);
    // Written this way round so that NaN is refused too; limit < 0 would let it through.
    if (!(limit >= 0)) return refuse(400, 'limit has to be a number of bytes');
    state.usage.storageLimit = limit;
    changed();
    return c.json({ success: true });
  });

  return routes;
}
