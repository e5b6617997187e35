/*
 * Lists the countries offered for phone numbers, with their calling codes and names.
 * `phoneNumbers.ts` builds its lookups, its menu choices and its trunk-zero pattern from this
 * table, so a new row takes effect in all of them. Countries are closed by calling code, so
 * closing "1" would close both the United States and Canada.
 */
import { type InlineCopyTable, inlineCopy } from '@/i18n/inlineCopy';

/**
 * `longest` helps to spot a calling code typed without "+". For "1 415 555 0102" with the code 1,
 * the 11 digits exceed the longest length of 10 and begin with 1, so only "+" is added.
 */
export type DialRow = {
  /** ISO country code. The United States and Canada share a calling code. */
  readonly cc: string;
  /** The calling code, without "+". */
  readonly dial: string;
  /** Number of digits of the longest mobile number, without the calling code. */
  readonly longest: number;
  readonly name: InlineCopyTable<string>;
};

/**
 * Takes the names in a fixed order: simplified Chinese, traditional Chinese, English. All three
 * are strings, so the compiler can't notice a swap.
 */
const row = (
  cc: string,
  dial: string,
  longest: number,
  simplified: string,
  traditional: string,
  english: string,
): DialRow => ({
  cc,
  dial,
  longest,
  name: inlineCopy({ 'zh-CN': simplified, 'zh-TW': traditional, en: english }),
});

/**
 * The type promises at least one row, so the first element is never undefined to the compiler.
 * `cc` has to be in upper case, because `findDial` converts only the wanted code. A search by
 * calling code takes the first match, so rows that share one should agree on `longest`, as US and
 * CA do with 10.
 */
export const DIAL_CODES: readonly [DialRow, ...DialRow[]] = [
  row('CN', '86', 11, '中国大陆', '中國大陸', 'China'),
  row('HK', '852', 8, '中国香港', '中國香港', 'Hong Kong'),
  row('MO', '853', 8, '中国澳门', '中國澳門', 'Macao'),
  row('TW', '886', 9, '中国台湾', '台灣', 'Taiwan'),
  row('US', '1', 10, '美国', '美國', 'United States'),
  row('CA', '1', 10, '加拿大', '加拿大', 'Canada'),
  row('GB', '44', 10, '英国', '英國', 'United Kingdom'),
  row('AU', '61', 9, '澳大利亚', '澳洲', 'Australia'),
  row('NZ', '64', 10, '新西兰', '紐西蘭', 'New Zealand'),
  row('SG', '65', 8, '新加坡', '新加坡', 'Singapore'),
  row('MY', '60', 10, '马来西亚', '馬來西亞', 'Malaysia'),
  row('JP', '81', 10, '日本', '日本', 'Japan'),
  row('KR', '82', 10, '韩国', '韓國', 'South Korea'),
  row('TH', '66', 9, '泰国', '泰國', 'Thailand'),
  row('VN', '84', 9, '越南', '越南', 'Vietnam'),
  row('ID', '62', 12, '印度尼西亚', '印尼', 'Indonesia'),
  row('PH', '63', 10, '菲律宾', '菲律賓', 'Philippines'),
  row('IN', '91', 10, '印度', '印度', 'India'),
  row('AE', '971', 9, '阿联酋', '阿聯酋', 'UAE'),
  row('SA', '966', 9, '沙特阿拉伯', '沙烏地阿拉伯', 'Saudi Arabia'),
  row('DE', '49', 11, '德国', '德國', 'Germany'),
  row('FR', '33', 9, '法国', '法國', 'France'),
  row('IT', '39', 10, '意大利', '義大利', 'Italy'),
  row('ES', '34', 9, '西班牙', '西班牙', 'Spain'),
  row('NL', '31', 9, '荷兰', '荷蘭', 'Netherlands'),
  row('PT', '351', 9, '葡萄牙', '葡萄牙', 'Portugal'),
  row('CH', '41', 9, '瑞士', '瑞士', 'Switzerland'),
  row('AT', '43', 11, '奥地利', '奧地利', 'Austria'),
  row('BE', '32', 9, '比利时', '比利時', 'Belgium'),
  row('IE', '353', 9, '爱尔兰', '愛爾蘭', 'Ireland'),
  row('SE', '46', 9, '瑞典', '瑞典', 'Sweden'),
  row('NO', '47', 8, '挪威', '挪威', 'Norway'),
  row('DK', '45', 8, '丹麦', '丹麥', 'Denmark'),
  row('FI', '358', 10, '芬兰', '芬蘭', 'Finland'),
  row('PL', '48', 9, '波兰', '波蘭', 'Poland'),
  row('GR', '30', 10, '希腊', '希臘', 'Greece'),
  row('RU', '7', 10, '俄罗斯', '俄羅斯', 'Russia'),
  row('TR', '90', 10, '土耳其', '土耳其', 'Turkey'),
  row('BR', '55', 11, '巴西', '巴西', 'Brazil'),
  row('MX', '52', 10, '墨西哥', '墨西哥', 'Mexico'),
];

export const DEFAULT_CC = 'CN';

/** Calling codes whose numbers can't sign up, unless the server names others. */
export const DEFAULT_CLOSED_DIALS: readonly string[] = ['7', '52', '60', '62', '63', '84', '966'];
