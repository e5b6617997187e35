import { t } from '@/i18n/translation';
import { id, nameText, type Read, record, text } from '@/lib/readers';

/** A user of the service as others see them. */
export const person = record({ user_id: id }, { name: nameText, avatar: text, username: text });
export type Person = Read<typeof person>;

type Account = { readonly username?: string | null; readonly official?: boolean | null };

/**
 * "@ben_01", for places where somebody new appears: anybody may take any name, but no user name is given twice. Only the
 * server says which account is official.
 */
export const accountName = ({ username, official }: Account): string =>
  official ? t('friendProfile.official') : username ? `@${username}` : '';
