import { api } from '@/api/api';
import { CROSS_SITE_DISCLOSURE, type CrossSiteConsent } from '@/api/endpoints/account/consents';
import { rememberAppSite } from '@/api/origins/networkHints';
import { session } from '@/api/session/session';
import { askInSystemAlert } from '@/platform/system/systemAlert';
import { askCrossSite, changeCrossSite } from './crossSiteConsent';

jest.mock('@/platform/system/systemAlert', () => ({ askInSystemAlert: jest.fn() }));
const question = jest.mocked(askInSystemAlert);

const OPEN: CrossSiteConsent = { available: true, version: CROSS_SITE_DISCLOSURE, granted: false };
const GIVEN: CrossSiteConsent = { ...OPEN, granted: true, can_withdraw: true, relay_granted: true };

function server(consent: CrossSiteConsent) {
  jest.spyOn(api, 'getCrossSiteConsent').mockResolvedValue(consent);
  return jest
    .spyOn(api, 'setCrossSiteConsent')
    .mockImplementation(async (granted) => (granted ? { ...GIVEN, media_granted: true } : OPEN));
}

beforeEach(() => {
  jest.restoreAllMocks();
  rememberAppSite(true);
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  question.mockReset().mockResolvedValue(true);
});

test.each([
  ['given before', GIVEN, undefined, 'granted', 0],
  ['given, but not for videos', GIVEN, 'media', 'granted', 1],
  ['not given yet', OPEN, undefined, 'granted', 1],
  ['to a newer text than this app knows', { ...OPEN, version: '2030-01-01' }, undefined, 'unavailable', 0],
  ['that is not offered', { ...OPEN, available: false }, undefined, 'unavailable', 0],
] as const)('a consent %s', async (_, consent, scope, answer, questions) => {
  server(consent);
  expect(await askCrossSite('anna', scope)).toBe(answer);
  expect(question).toHaveBeenCalledTimes(questions);
});

test('nothing changes if the user says no, or has signed out before the answer', async () => {
  const write = server(GIVEN);
  question.mockResolvedValueOnce(false);
  expect(await changeCrossSite('anna', false)).toBeNull();
  question.mockImplementationOnce(async () => {
    jest.spyOn(session, 'getUserId').mockReturnValue('ben');
    return true;
  });
  expect(await changeCrossSite('anna', false)).toBeNull();
  expect(write).not.toHaveBeenCalled();
});

test('a consent is withdrawn', async () => {
  const write = server(GIVEN);
  expect(await changeCrossSite('anna', false)).toEqual(OPEN);
  expect(write).toHaveBeenCalledWith(false, { ownerId: 'anna' });
});
