import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { accountsToSend } from '@/auth/login/typedAccount';
import { deviceRegion } from '@/auth/phone/deviceRegion';
import { firstOpenCountry } from '@/auth/security/phoneCountry';

/** The app shows user names with an "@", so people type it, too. */
const AT_SIGN = /^[@＠﹫]\s*(?=\S)/;

/** The server expects phone numbers in the form used at sign-in, and user names without "@". */
function searchTexts(typed: string): readonly string[] {
  const text = typed.trim();
  if (AT_SIGN.test(text)) return [text.replace(AT_SIGN, '')];
  const { dial } = firstOpenCountry([deviceRegion()], undefined);
  // The digits may also be a name, so the text itself is searched, too.
  return [...new Set([...accountsToSend(text, dial), text])];
}

/** Searches for people by name, user name, phone number or e-mail address. */
export const peopleQuery = (ownerId: string, text: string) =>
  queryOptions({
    queryKey: ['community', 'users', ownerId, text],
    queryFn: async ({ signal }) => {
      const results = await Promise.all(
        searchTexts(text).map((searchText) => api.communitySearchUsers(searchText, { ownerId, signal })),
      );
      const found = results.flatMap(({ users }) => users ?? []);
      // The same person may match several texts.
      return { users: [...new Map(found.map((user) => [user.id, user])).values()] };
    },
  });
