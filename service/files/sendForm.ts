import { type ApiContext, refuse } from '../core/http';
import { seedPath } from './seedPath';
import { sendFile, typeOfName } from './sendFile';
import { videoFacts } from './videoFacts';

/** A file in the form that the query asks for: itself, or what stands for it in lists. */
export function sendForm(c: ApiContext, path: string, name: string) {
  const form = c.req.query('as');
  const type = typeOfName(name);
  if (!form || form === 'stream') return sendFile(c, path, name);
  if (form === 'meta' && type.startsWith('video/')) {
    return c.json(videoFacts(path) ?? refuse(404, 'Not a video that can be read'));
  }
  // Nothing here decodes video: every poster is the same picture.
  if (form === 'poster' && type.startsWith('video/')) return sendFile(c, seedPath('poster.jpg'));
  if (/^image-(thumb-)?v\d$/.test(form) && type.startsWith('image/')) return sendFile(c, path, name);
  return refuse(404, 'No preview of this kind');
}
