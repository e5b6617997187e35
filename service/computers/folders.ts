/*
 * Serves the files of the account's computer over HTTP: listing a folder, searching by name and
 * copying a file to the library. Nothing is cached; each request reads the disk anew below the
 * account's own root folder. Paths in requests and answers are relative to that root. Names that
 * start with a dot are left out of listings and searches, though a listing still reports their
 * number and size.
 */
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { addLibraryFile, libraryRecord } from '../files/library';
import { insideFolder, TEMPORARY_FOLDER } from '../files/storage';

const PAGE = 50;
const MOST_FOUND = 100;
const MOST_RECENT = 12;
const LARGEST_OPENED = 8 * 1024 * 1024;
/** The path under which the assistant finds the same files. */
const ROOT = '/workspace';

type Entry = ReturnType<typeof entryOf>;

const isHidden = (name: string) => name.startsWith('.');

/**
 * A folder's size is the sum of all files below it, and items counts its direct children; both
 * include hidden ones. Whether an entry is temporary depends on the first part of its path alone,
 * so this holds at any depth.
 */
function entryOf(root: string, path: string) {
  const place = join(root, path);
  const { size, mtimeMs } = statSync(place);
  const dir = statSync(place).isDirectory();
  return {
    path,
    name: basename(path),
    dir,
    size: dir ? filesBelow(place).reduce((sum, one) => sum + one.size, 0) : size,
    modified: serverTime(mtimeMs),
    ...(dir && { items: readdirSync(place).length }),
    ...(path.split('/')[0] === TEMPORARY_FOLDER && { temporary: true }),
  };
}

/**
 * Paths are relative to the given folder: a file c.txt in its subfolder b comes back as b/c.txt.
 * Symbolic links to folders aren't entered but counted like files.
 */
function filesBelow(folder: string): { path: string; size: number }[] {
  return readdirSync(folder, { withFileTypes: true }).flatMap((one) => {
    const place = join(folder, one.name);
    if (!one.isDirectory()) return [{ path: one.name, size: statSync(place).size }];
    return filesBelow(place).map(({ path, size }) => ({ path: `${one.name}/${path}`, size }));
  });
}

/**
 * Newest first, names with numbers by value ("Berth 9" before "Berth 10"), largest first.
 */
const ORDERS: Readonly<Record<string, (one: Entry, other: Entry) => number>> = {
  modified: (one, other) => other.modified.localeCompare(one.modified),
  name: (one, other) => one.name.localeCompare(other.name, undefined, { numeric: true }),
  size: (one, other) => other.size - one.size,
};

export function folderRoutes(service: Service) {
  const { state, files } = service;
  const routes = new Hono<ApiEnv>();
  // One hidden part anywhere hides the file: .cache/a.txt is left out although its own name has no
  // dot.
  const visibleFiles = (root: string) =>
    existsSync(root) ? filesBelow(root).filter(({ path }) => !path.split('/').some(isHidden)) : [];

  function folderOf(account: Account, path: string) {
    const root = files.computerFolder(account.id);
    const place = path ? insideFolder(root, path) : root;
    // existsSync has to come first, because statSync throws for a missing path. A path that
    // insideFolder turns down gives the same 404 as a missing folder.
    const isThere = place !== null && existsSync(place) && statSync(place).isDirectory();
    // The root exists even without any file.
    if (!isThere && path) refuse(404, 'Folder not found');
    const names = isThere ? readdirSync(place) : [];
    const entries = names.map((name) => entryOf(root, path ? `${path}/${name}` : name));
    return { root, entries };
  }

  routes.get('/computer/folder', (c) => {
    const path = c.req.query('path') ?? '';
    // Missing, negative or non-numeric offsets all become 0: "abc" gives NaN, which the ||
    // replaces.
    const offset = Math.max(0, Number(c.req.query('offset')) || 0);
    const { root, entries } = folderOf(signedIn(c), path);
    const shown = entries.filter(({ name }) => !isHidden(name));
    const hidden = entries.filter(({ name }) => isHidden(name));
    const order = ORDERS[c.req.query('sort') ?? ''] ?? ORDERS.modified;
    const page = {
      offset,
      entries: shown.sort(order).slice(offset, offset + PAGE),
      total: shown.length,
    };
    // Later pages need only their rows, which saves the walk through the whole tree for the recent
    // files.
    if (offset) return c.json(page);
    const recent = visibleFiles(root)
      .map((one) => entryOf(root, one.path))
      .sort(ORDERS.modified)
      .slice(0, MOST_RECENT);
    return c.json({
      ...page,
      ...(!path && { recent }),
      hidden: { count: hidden.length, size: hidden.reduce((sum, one) => sum + one.size, 0) },
      root: ROOT,
      max_open_bytes: LARGEST_OPENED,
    });
  });

  routes.get('/computer/search', (c) => {
    const root = files.computerFolder(signedIn(c).id);
    const query = c.req.query('q') ?? '';
    // Only the file's own name is searched, not its folders. Both sides go through searchForm, so
    // they are compared in the same form.
    const found = visibleFiles(root).filter(({ path }) =>
      searchForm(basename(path)).includes(searchForm(query)),
    );
    // Cut before entryOf, so that the disk is asked about 100 files at most. With exactly 100
    // hits, more is false.
    const entries = found.slice(0, MOST_FOUND).map(({ path }) => entryOf(root, path));
    return c.json({ query, entries, more: found.length > MOST_FOUND });
  });

  routes.post('/computer/save-to-library', async (c) => {
    const account = signedIn(c);
    const path = textOf((await readBody(c)).path);
    const place = files.computerFile(account.id, path);
    const taken = state.files.library.filter((one) => one.accountId === account.id).map((one) => one.name);
    const ending = extname(path);
    const stem = basename(path, ending);
    let name = basename(path);
    // Looks for a free name among this account's files only. If map.pdf is taken, it tries map
    // (2).pdf, then map (3).pdf, keeping the ending so that the file type survives.
    for (let count = 2; taken.includes(name); count += 1) name = `${stem} (${count})${ending}`;
    const file = await addLibraryFile(service, { accountId: account.id, name }, readFileSync(place));
    return c.json(libraryRecord(state, file));
  });

  return routes;
}
