import { t } from '@/i18n/translation';
import { id, nameText, type Read, record, text } from '@/lib/readers';

export const person = record({ user_id: id }, { name: nameText, avatar: text, username: text });
export type Person = Read<typeof person>;

type Account = { readonly username?: string | null; readonly official?: boolean | null };

/** "@username", to identify people whom the user doesn't know yet: anybody can copy a display name. */
export const accountName = ({ username, official }: Account): string =>
  official ? t('friendProfile.official') : username ? `@${username}` : '';
