import type { Translate } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';

const SENTENCES: ReadonlyMap<string, string> = new Map([
  ['原密码不正确', 'incorrect_password'],
  ['该账号名已被使用', 'username_taken'],
  ['该账号名不可用', 'username_taken'],
]);

export function securityErrorText(failure: unknown, t: Translate): string {
  const { message } = readFailure(failure);
  const word = SENTENCES.get(message) ?? message;
  return t(`security.errors.${word}`, { defaultValue: t('security.errors.generic') });
}
