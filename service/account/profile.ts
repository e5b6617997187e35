/*
 * Shows and edits the signed-in account's name and picture. Both fields are optional in a POST,
 * and one that isn't a string is left alone.
 */
import { Hono } from 'hono';
import { type ApiEnv, readBody, refuse } from '../core/http';
import { signedIn } from './signedIn';
import { userRecord } from './userRecord';

const MAX_NAME = 80;
const MAX_IMAGE_TEXT = 1_200_000;

export function profileRoutes() {
  const routes = new Hono<ApiEnv>();

  routes.get('/me/profile', (c) => c.json({ success: true, user: userRecord(signedIn(c)) }));

  routes.post('/me/profile', async (c) => {
    const account = signedIn(c);
    const { name, image } = await readBody(c);
    if (typeof name === 'string') {
      const trimmed = name.trim();
      // Only this exact name, after trimming, brings out the refusal for unsafe content.
      if (trimmed === 'unsafe') return refuse(400, { code: 'UGC_CONTENT_UNSAFE', field: 'name' });
      // Spreading counts code points, so an emoji of two UTF-16 units counts as one.
      if (!trimmed || [...trimmed].length > MAX_NAME)
        return refuse(400, { code: 'PROFILE_NAME_INVALID', field: 'name' });
      account.name = trimmed;
      account.profileCompleted = true;
    }
    if (typeof image === 'string') {
      // An empty string passes, since it removes the picture: it's stored as null below.
      if (image && !/^data:image\/(jpeg|png|webp);base64,/.test(image)) {
        return refuse(400, { code: 'AVATAR_INVALID_IMAGE', field: 'image' });
      }
      // Counts characters of the data URL; base64 makes that about 900,000 bytes of picture.
      if (image.length > MAX_IMAGE_TEXT) return refuse(413, { code: 'AVATAR_TOO_LARGE', field: 'image' });
      account.avatar = image || null;
    }
    return c.json({ success: true, user: userRecord(account) });
  });

  return routes;
}
