import { userErrorMessage } from '@/i18n/errorWording';
import type { TextKey, Translate } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';

type ProfileText = TextKey & `profile.${string}`;
type Wording = { name?: ProfileText; image?: ProfileText; otherwise: ProfileText };

const WORDING: ReadonlyMap<string | null, Wording> = new Map([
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

export function profileErrorMessage(
  failure: unknown,
  t: Translate,
  fallback: string = t('common.saveFailed'),
): string {
  const { code, field } = readFailure(failure);
  const wording = WORDING.get(code);
  if (!wording) return userErrorMessage(failure, fallback);
  return t((field === 'name' || field === 'image' ? wording[field] : null) ?? wording.otherwise);
}
