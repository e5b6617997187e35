/*
 * Checks how typed numbers become E.164, which ones are refused, and how the device's region and
 * the closed countries are found. The tables run the real calling codes, so changing a row or a
 * default there can change the results here.
 */
import { setDeviceLocale } from '@test/platform/system/locale';
import { DEFAULT_CLOSED_DIALS } from './callingCodes';
import { deviceRegion } from './deviceRegion';
import { closedDialsOf, composeE164, findPickable, flagForRegion, typedUnsupported } from './phoneNumbers';

// "9198 765 432" keeps its 91, because its 10 digits don't exceed India's longest number. The
// Russian 8 goes from a number with 11 digits but stays in one with 10.
test.each([
  ['86', ' 0138 0013-8000 ', '+8613800138000'],
  ['86', ' - ', ''],
  ['86', '+44 (20) 7946-0000', '+442079460000'],
  ['44', '+49 (0) 171 2345678', '+491712345678'],
  ['49', '0049 171 2345678', '+491712345678'],
  ['81', '０９０－１２３４－５６７８', '+819012345678'],
  ['1', '1 415 555 0102', '+14155550102'],
  ['1', '(415) 555.0102', '+14155550102'],
  ['86', '\u202a+1 (415) 555‑0102\u202c', '+14155550102'],
  ['1', '001 415 555 0102', '+14155550102'],
  ['44', '447911 123456', '+447911123456'],
  ['91', '9198 765 432', '+919198765432'],
  ['44', '+44 07911 123456', '+447911123456'],
  ['1', '+39 06 6982', '+39066982'],
  ['7', '8 (999) 098-67-05', '+79990986705'],
  ['7', '812 309-80-00', '+78123098000'],
])('+%s %j goes out as %j', (dial, typed, sent) => {
  expect(composeE164(dial, typed)).toBe(sent);
});

// "+8" may still grow into "+86", so it isn't refused yet.
test.each([
  ['+8', false],
  ['+7 900', true],
  ['+86 138', false],
  ['+999', true],
  ['7900', false],
  ['+', false],
])('%j can not get codes any more: %s', (typed, unsupported) => {
  expect(typedUnsupported(typed, DEFAULT_CLOSED_DIALS)).toBe(unsupported);
});

// Argentina isn't in the table, so the language tag decides and gives BR.
test.each([
  ['Asia/Shanghai', 'en-US', 'CN'],
  ['Australia/Perth', 'en-US', 'AU'],
  ['America/Argentina/Ushuaia', 'pt_BR', 'BR'],
  ['', 'zh-Hans-HK', 'HK'],
  ['', 'en', ''],
])('a device in %j that reads %s is in %j', (timeZone, tag, region) => {
  setDeviceLocale({ timeZone, tag });
  expect(deviceRegion()).toBe(region);
});

test('the server decides which regions are closed', () => {
  expect(findPickable('ru', closedDialsOf({}))).toBeUndefined();
  expect(findPickable('ru', closedDialsOf({ closed_dials: [] }))).toMatchObject({ cc: 'RU', dial: '7' });
  expect(flagForRegion('cn')).toBe('🇨🇳');
});
