import { userErrorMessage } from '@/i18n/errorWording';
import type { TextKey, Translate } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';

type ProfileText = TextKey & `profile.${string}`;
type Wording = { name?: ProfileText; image?: ProfileText; otherwise: ProfileText };

const WORDING: ReadonlyMap<unknown, Wording> = new Map([
  ['AVATAR_PERMISSION_DENIED', { otherwise: 'profile.photoPermission' }],
  ['AVATAR_SOURCE_TOO_LARGE', { otherwise: 'profile.sourceTooLarge' }],
  ['AVATAR_TOO_LARGE', { otherwise: 'profile.imageTooLarge' }],
  ['AVATAR_INVALID_IMAGE', { otherwise: 'profile.invalidImage' }],
  ['PROFILE_NAME_INVALID', { otherwise: 'profile.nameInvalid' }],
  [
    'UGC_CONTENT_UNSAFE',
    { name: 'profile.nameUnsafe', image: 'profile.imageUnsafe', otherwise: 'profile.contentUnsafe' },
  ],
  [
    'UGC_SAFETY_UNAVAILABLE',
    {
      name: 'profile.nameCheckUnavailable',
      image: 'profile.imageCheckUnavailable',
      otherwise: 'profile.checkUnavailable',
    },
  ],
]);

const detailOf = (holder: unknown) => (isRecord(holder) && isRecord(holder.detail) ? holder.detail : null);

/** What was wrong with a name or picture, by the device or by the server. */
export function profileErrorMessage(
  failure: unknown,
  t: Translate,
  fallback: string = t('common.saveFailed'),
): string {
  const own = isRecord(failure) ? failure : {};
  const detail = detailOf(own.responseBody) ?? detailOf(own);
  const wording = WORDING.get(detail?.code ?? own.code);
  if (!wording) return userErrorMessage(failure, fallback);
  const field = detail?.field;
  return t((field === 'name' || field === 'image' ? wording[field] : null) ?? wording.otherwise);
}
