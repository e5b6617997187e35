/*
 * Checks which contact kind, region and Google offer come out of the findings and choices, and how
 * a typed account name is read. The option tests change single findings on top of an empty
 * baseline and compare one short string, such as "email US google". The account tests check the
 * names to send and the detected contact kind together.
 */
import { type SignInChoices, type SignInFindings, signInOptions } from './signInOptions';
import { accountsToSend, contactKindOf } from './typedAccount';

/**
 * Stands for the moment before any check has finished: only the device's region is known.
 */
const nothingFound: SignInFindings = {
  deviceRegion: 'FR',
  serverRegion: null,
  lastContactKind: null,
  googleUsable: false,
  googleReachable: false,
  weChatUsable: false,
};

/**
 * Later spreads win, so a test names just the values that differ from the baseline.
 */
const optionsFor = (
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
/**
 * Brazil's calling code, 55, is without text messages in each answer made here, so 'BR' tests that
 * case and other countries don't.
 */
const serverSays = (country: string, more = {}) => ({
  serverRegion: { country, sms_unavailable_dials: ['55'], ...more },
});
const lastTimeByPhone = { lastContactKind: 'phone' } as const;

// With 'BR' detected, a remembered phone sign-in gives way to e-mail. Choosing the phone, or
// picking another region such as 'DE', lifts that rule. A closed detected region falls back to the
// device's 'FR', a closed picked one to 'CN'.
test.each([
  ['nothing is known', optionsFor({}), 'email FR'],
  ['the device names no region', optionsFor({ deviceRegion: '' }), 'email CN'],
  ['the user signed in by phone last time', optionsFor(lastTimeByPhone), 'phone FR'],
  [
    'the server knows the country of the network',
    optionsFor({ ...lastTimeByPhone, ...serverSays('GB') }),
    'phone GB',
  ],
  ['no text messages can be sent there', optionsFor({ ...lastTimeByPhone, ...serverSays('BR') }), 'email BR'],
  [
    'the user has chosen the phone',
    optionsFor({ ...lastTimeByPhone, ...serverSays('BR') }, { contactKind: 'phone' }),
    'phone BR',
  ],
  [
    'the user picked a region first',
    optionsFor({ ...lastTimeByPhone, ...serverSays('BR') }, { regionCode: 'DE' }),
    'phone DE',
  ],
  ['the region is closed', optionsFor(serverSays('RU', { closed_dials: ['7'] })), 'email FR'],
  ['the picked region is closed', optionsFor({}, { regionCode: 'RU' }), 'email CN'],
])('when %s', (_, offered, expected) => {
  expect(offered).toBe(expected);
});

// Lower-case 'cn' checks that case doesn't matter. In China or an unknown country, Google needs a
// successful test request; in the US it doesn't.
test.each([
  ['US', false, true],
  ['cn', false, false],
  ['cn', true, true],
  ['', false, false],
])('Google on a network in %j, reached: %s', (network_country, googleReachable, offered) => {
  const found = { ...serverSays('US', { network_country }), googleReachable };
  expect(optionsFor({ ...found, googleUsable: true })).toBe(offered ? 'email US google' : 'email US');
  // A reachable network doesn't help if Google sign-in can't be used on the device.
  expect(optionsFor({ ...found, googleUsable: false })).toBe('email US');
});

// Eleven digits starting with 1 can be Chinese or American. With +1 selected, 13105550102 fits
// both patterns and gives two names, while 13800138000 gives one, because its second group, 013,
// can't start with 0 in an American number.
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
