/*
 * Turns a stored file into the format that the query asks for: the file itself, pages as pictures,
 * text, a table, a listing or facts about a video. If an archive entry is named, it is unpacked
 * first and then treated like a file of its own. The previews come from their own modules; here
 * the query is read, the format is chosen and failures become 404 or 422. Pictures check the
 * browser's copy before they are made, since making them is the costly part.
 */
import { type ApiContext, refuse } from '../core/http';
import { albumCopy, albumPlan } from '../previews/albums';
import { archiveListing, unpackedMember } from '../previews/archiveMembers';
import { beside } from '../previews/beside';
import { pageManifest, pagePicture } from '../previews/pages';
import { pictureOf } from '../previews/pictures';
import { askReader } from '../previews/reader';
import { textPreview } from '../previews/texts';
import { seedPath } from './seedPath';
import { revalidated, sendFile, typeOfName } from './sendFile';
import { videoFacts } from './videoFacts';

/**
 * The width of a page if the query gives none; the other limit cuts down what the query asks for.
 */
const PAGE_WIDTH = 960;
const LARGEST_WIDTH = 1440;

/**
 * Sets no caching headers itself: callers have called revalidated before.
 */
const sendPicture = (c: ApiContext, bytes: Buffer, type: string) => {
  c.header('Content-Type', type);
  return c.body(new Uint8Array(bytes));
};

const unknown = () => refuse(404, 'No preview of this kind');
const unreadableTable = () => refuse(422, 'This table can’t be read');

/** Sends a file in the format that the query asks for. All file routes end here. */
export async function sendForm(c: ApiContext, path: string, name: string): Promise<Response> {
  const form = c.req.query('as');
  const member = c.req.query('entry');
  if (!member) return sendFormOf(c, path, name, form);
  const unpacked = await unpackedMember(path, name, member);
  // "entry" means the unpacked file as it is, so it becomes no format at all. The entry's own name
  // then decides its type.
  return sendFormOf(c, unpacked, member, form === 'entry' ? undefined : form);
}

async function sendFormOf(c: ApiContext, path: string, name: string, form?: string): Promise<Response> {
  // 0 stands for no width, which also covers text that isn't a number. A request for 5000 gets
  // 1440.
  const width = Math.min(LARGEST_WIDTH, Number(c.req.query('w')) || 0);
  // Works by throwing: for a name that isn't a video's, unknown ends the request, so callers
  // ignore the result.
  const videoOnly = () => typeOfName(name).startsWith('video/') || unknown();
  switch (form) {
    case undefined:
    case '':
      return sendFile(c, path, name);

    case 'slides':
      return c.json(await pageManifest(path, name));
    case 'slide':
    case 'page-thumb-v1': {
      // Pages count from 0. "2.7" gives page 2, while "-1", "abc" and a missing number give page
      // 0.
      const index = Math.max(0, Math.floor(Number(c.req.query('page')) || 0));
      // Page and width are part of the tag, or a browser could keep one page's picture for
      // another.
      if (revalidated(c, path, `-${index}-${width}`).isKnown) return c.body(null, 304);
      const picture = await pagePicture(path, name, index, width || PAGE_WIDTH);
      return sendPicture(c, picture ?? refuse(404, 'No such page'), 'image/png');
    }
    case 'text':
      return c.json(await textPreview(path, name));
    case 'spreadsheet-html-v9':
      // If the reader fails for whatever reason, the answer is 422.
      return c.html(
        await askReader('tables', path, name, c.req.query('lang') ?? 'en').catch(unreadableTable),
      );
    case 'archive':
      return c.json(await archiveListing(path, name));

    case 'model-v2':
      // The embedded page that loads it has no origin. The token is still required.
      c.header('Access-Control-Allow-Origin', '*');
      return sendFile(c, path, name);

    case 'stream':
      videoOnly();
      return sendFile(c, path, name);
    case 'poster':
      // No name is passed, so the type comes from the poster's path and not from the video's name.
      videoOnly();
      // Videos aren't decoded here: without a poster of their own they get a common one.
      return sendFile(c, beside(path, 'poster.jpg') ?? seedPath('poster.jpg'));
    case 'meta':
      videoOnly();
      return c.json(videoFacts(path) ?? refuse(422, 'Not a video that can be read'));
    case 'album-info':
      videoOnly();
      return c.json(albumPlan(path));
    case 'album':
      videoOnly();
      return sendFile(c, albumCopy(path));

    case 'image-v1':
    case 'image-v2':
    case 'image-thumb-v1': {
      // Here a missing width stays 0 and is handed on to pictureOf, which also tells the type of
      // the result.
      if (revalidated(c, path, `-${width}`).isKnown) return c.body(null, 304);
      const { bytes, type } = await pictureOf(path, width);
      return sendPicture(c, bytes, type);
    }
    default:
      return unknown();
  }
}
