import type { Translate } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';

/** Some errors come as a sentence in place of a code. */
const CODES: ReadonlyMap<string, string> = new Map([
  ['原密码不正确', 'incorrect_password'],
  ['该账号名已被使用', 'username_taken'],
  ['该账号名不可用', 'username_taken'],
]);

export function securityErrorText(failure: unknown, t: Translate): string {
  const { message } = readFailure(failure);
  const code = CODES.get(message) ?? message;
  return t(`security.errors.${code}`, { defaultValue: t('security.errors.generic') });
}
