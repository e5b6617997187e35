import { type SignInChoices, type SignInFindings, signInOptions } from './signInOptions';
import { accountsToSend, contactKindOf } from './typedAccount';

const nothingFound: SignInFindings = {
  deviceRegion: 'FR',
  serverRegion: null,
  lastContactKind: null,
  googleUsable: false,
  googleReachable: false,
  weChatUsable: false,
};

const ways = (
  found: Partial<SignInFindings>,
  chosen: Partial<SignInChoices> = {},
  refused: string[] = [],
) => {
  const { contactKind, region, offersGoogle } = signInOptions(
    { ...nothingFound, ...found },
    { contactKind: null, regionCode: null, ...chosen },
    refused,
  );
  return `${contactKind} ${region.cc}${offersGoogle ? ' google' : ''}`;
};
const answer = (country: string, more = {}) => ({
  serverRegion: { country, sms_unavailable_dials: ['55'], ...more },
});
const byPhone = { lastContactKind: 'phone' } as const;

test.each([
  ['nothing is known', ways({}), 'email FR'],
  ['the device is nowhere', ways({ deviceRegion: '' }), 'email CN'],
  ['the phone led in last time', ways(byPhone), 'phone FR'],
  ['the server places the network', ways({ ...byPhone, ...answer('GB') }), 'phone GB'],
  ['no text messages arrive there', ways({ ...byPhone, ...answer('BR') }), 'email BR'],
  [
    'the user insists on the phone',
    ways({ ...byPhone, ...answer('BR') }, { contactKind: 'phone' }),
    'phone BR',
  ],
  ['the user picked a region first', ways({ ...byPhone, ...answer('BR') }, { regionCode: 'DE' }), 'phone DE'],
  ['the region is closed', ways(answer('RU', { closed_dials: ['7'] })), 'email FR'],
  ['the picked region is closed', ways({}, { regionCode: 'RU' }), 'email CN'],
])('when %s', (_, offered, expected) => {
  expect(offered).toBe(expected);
});

test.each([
  ['US', false, true],
  ['cn', false, false],
  ['cn', true, true],
  ['', false, false],
])('Google on a network in %j, reached: %s', (network_country, googleReachable, offered) => {
  const found = { ...answer('US', { network_country }), googleReachable };
  expect(ways({ ...found, googleUsable: true })).toBe(offered ? 'email US google' : 'email US');
  expect(ways({ ...found, googleUsable: false })).toBe('email US');
});

test.each([
  ['33', '13800138000', ['13800138000'], 'phone'],
  ['33', '138 0013 8000', ['13800138000'], 'phone'],
  ['33', '0612345678', ['+33612345678'], 'phone'],
  ['33', '+33612345678', ['+33612345678'], 'phone'],
  ['33', '+1 (415) 555-0102', ['+14155550102'], 'phone'],
  ['1', '415 555 0102', ['+14155550102'], 'phone'],
  ['1', '1-310-555-0102', ['13105550102', '+13105550102'], 'phone'],
  ['1', '13800138000', ['13800138000'], 'phone'],
  ['1', ' anna_01 ', ['anna_01'], null],
  ['1', 'a-415-555-0102', ['a-415-555-0102'], null],
  ['1', 'anna@example.com', ['anna@example.com'], 'email'],
])('in +%s, the account %j', (dial, typed, sent, way) => {
  expect([accountsToSend(typed, dial), contactKindOf(typed)]).toEqual([sent, way]);
});
