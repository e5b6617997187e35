import { ApiError } from '@/api/request/apiError';
import { AvatarError } from '@/composer/pictures/avatarImage';
import { t } from '@/i18n/translation';
import { profileErrorMessage } from './profileErrors';

const refusal = (code: string, field?: string) => new ApiError(400, code, { detail: { code, field } });

test.each([
  ['the device', new AvatarError('AVATAR_TOO_LARGE'), 'This photo is too large. Choose a smaller image.'],
  ['the server', refusal('AVATAR_SOURCE_TOO_LARGE'), 'Choose a photo smaller than 10 MB.'],
  [
    'an unsafe picture',
    refusal('UGC_CONTENT_UNSAFE', 'image'),
    'This photo cannot be used. Choose another image.',
  ],
  [
    'an unsafe something',
    refusal('UGC_CONTENT_UNSAFE', 'toString'),
    'These profile details cannot be used. Please change them and try again.',
  ],
  ['anything else', new ApiError(400, 'odd'), 'Failed to save'],
])('%s says what is wrong', (_, failure, text) => {
  expect(profileErrorMessage(failure, t)).toBe(text);
});
