/*
 * Tells clients what goes with their files and apps: sharing, the last opening and icons. Opening
 * times of documents are kept in `works.opened`, while apps and saves carry their own `openedAt`.
 * Icons are derived from ids by the drawing module, so the routes hand out addresses first and
 * draw when one is requested. A separate set of routes fills one seeded account's library with
 * many files.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { ANNA } from '../account/seededAccounts';
import { signedIn } from '../account/signedIn';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { type ApiEnv, readBody, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { DAY, HOUR, serverTime } from '../core/time';
import { newLibraryFile } from '../files/library';
import { seedSize } from '../files/seedPath';
import type { LibraryFile } from '../files/state';
import { isPasswordActive } from '../sharing/access';
import { drawIcon, iconOf } from './pictures';

/** Only for files made by the assistant: on uploaded ones an icon would hide the file's type. */
const fileIconOf = ({ id, uploaded, sourceConversationId }: LibraryFile) =>
  sourceConversationId && !uploaded ? iconOf(id) : {};

export function workRoutes({ state }: Service) {
  const { works, apps, files, sharing } = state;
  const routes = new Hono<ApiEnv>();

  // Gives undefined for a file without a share. Spreading that into the answer adds no fields.
  const accessOf = (fileId: string) => {
    const share = sharing.shares.find((one) => one.kind === 'file' && one.fileId === fileId);
    return share && { share_visibility: share.visibility, share_password_active: isPasswordActive(share) };
  };

  routes.get('/works/docs', (c) => {
    const account = signedIn(c);
    const own = files.library.filter((one) => one.accountId === account.id);
    // Built once per request, so each file's time is a direct lookup. A file that was never opened
    // gets undefined, which JSON leaves out.
    const openedAt = new Map(
      works.opened.filter((one) => one.accountId === account.id).map(({ fileId, at }) => [fileId, at]),
    );
    return c.json(
      own.map((file) => ({
        file_id: file.id,
        opened_at: openedAt.get(file.id),
        ...accessOf(file.id),
        ...fileIconOf(file),
      })),
    );
  });

  routes.post('/works/opened', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const id = textOf(body.id);
    const at = serverTime();
    if (body.kind === 'doc') {
      // Keeps entries that differ in account or file, so the new time replaces the old one and the
      // list has one entry per pair.
      const others = works.opened.filter((one) => one.accountId !== account.id || one.fileId !== id);
      works.opened = [...others, { accountId: account.id, fileId: id, at }];
    }
    // Runs whatever `kind` says; an id that matches none of the account's apps or saves changes
    // nothing.
    for (const app of apps.apps) if (app.id === id && app.accountId === account.id) app.openedAt = at;
    for (const save of apps.saves) if (save.appId === id && save.accountId === account.id) save.openedAt = at;
    return c.json({ success: true });
  });

  routes.post('/works/icons', async (c) => {
    signedIn(c);
    const { app_ids, doc_ids } = await readBody(c);
    const docs = new Set(textsOf(doc_ids));
    // Works without an icon are left out, so a missing key in the answer means there is none.
    const byId = (icons: readonly (readonly [id: string, icon: object])[]) =>
      Object.fromEntries(icons.filter(([, icon]) => 'icon_url' in icon));
    // An app's icon needs only its id. A document must be found first, because `fileIconOf` also
    // looks at where the file came from.
    return c.json({
      app: byId(textsOf(app_ids).map((id) => [id, iconOf(id)])),
      doc: byId(files.library.filter(({ id }) => docs.has(id)).map((file) => [file.id, fileIconOf(file)])),
    });
  });

  routes.get('/works/icon/:id', async (c) => {
    const picture = await drawIcon(c.req.param('id'));
    // Copies the bytes, so the response doesn't share memory with the picture kept for later
    // requests.
    return c.body(new Uint8Array(picture), 200, { 'Content-Type': 'image/png' });
  });

  return routes;
}

/** Titles and seed files of `/dev/many-files`. */
const KINDS = [
  ['Report', 'report.pdf'],
  ['Harbour', 'coast.jpg'],
  ['Sales', 'sales.csv'],
  ['Garden', 'garden.jpg'],
  ['Notes', 'notes.md'],
  ['Waves', 'clip.mp4'],
  ['Memo', 'voice.mp3'],
] as const;

export function workSwitches({ state, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/many-files', async (c) => {
    // A missing, zero or unreadable number becomes 100.
    const count = Number((await readBody(c)).files) || 100;
    for (let index = 0; index < count; index += 1) {
      const [title, seed] = KINDS[index % KINDS.length] ?? KINDS[0];
      // Takes the ending with its dot, so the first file is named 'Report 1.pdf'.
      const ending = seed.slice(seed.lastIndexOf('.'));
      // Spreads the files evenly over a year, newest first. Of 100 files, the first is an hour old
      // and the one at index 50 is 182.5 days older.
      const createdAt = serverTime(Date.now() - HOUR - (index * 365 * DAY) / count);
      // The spreads mix in special cases: every fifth file comes from a seeded chat, every
      // eleventh has a workspace path, and the fourth names a chat with a fresh id that matches no
      // existing one.
      const given = {
        accountId: ANNA,
        name: `${title} ${index + 1}${ending}`,
        seed,
        revisions: [{ version: 1, createdAt, note: '', size: seedSize(seed) }],
        ...(index % 5 === 0 && { sourceConversationId: SEEDED_CHATS.long }),
        ...(index % 11 === 0 && { workspacePath: 'documents/report.pdf' }),
        ...(index === 3 && { sourceConversationId: randomUUID(), sourceTitle: 'A chat that is gone' }),
      };
      state.files.library.push(newLibraryFile(given, seedSize(seed)));
    }
    changed();
    return c.json({ success: true });
  });

  return routes;
}
