import { type InlineCopyTable, inlineCopy } from '@/i18n/inlineCopy';

export type DialRow = {
  /** Two letters: the United States and Canada share one calling code. */
  readonly cc: string;
  /** Digits without "+". */
  readonly dial: string;
  readonly name: InlineCopyTable<string>;
};

const row = (
  cc: string,
  dial: string,
  simplified: string,
  traditional: string,
  english: string,
): DialRow => ({
  cc,
  dial,
  name: inlineCopy({ 'zh-CN': simplified, 'zh-TW': traditional, en: english }),
});

/** In the order in which they are offered. */
export const DIAL_CODES: readonly [DialRow, ...DialRow[]] = [
  row('CN', '86', '中国大陆', '中國大陸', 'China'),
  row('HK', '852', '中国香港', '中國香港', 'Hong Kong'),
  row('MO', '853', '中国澳门', '中國澳門', 'Macao'),
  row('TW', '886', '中国台湾', '台灣', 'Taiwan'),
  row('US', '1', '美国', '美國', 'United States'),
  row('CA', '1', '加拿大', '加拿大', 'Canada'),
  row('GB', '44', '英国', '英國', 'United Kingdom'),
  row('AU', '61', '澳大利亚', '澳洲', 'Australia'),
  row('NZ', '64', '新西兰', '紐西蘭', 'New Zealand'),
  row('SG', '65', '新加坡', '新加坡', 'Singapore'),
  row('MY', '60', '马来西亚', '馬來西亞', 'Malaysia'),
  row('JP', '81', '日本', '日本', 'Japan'),
  row('KR', '82', '韩国', '韓國', 'South Korea'),
  row('TH', '66', '泰国', '泰國', 'Thailand'),
  row('VN', '84', '越南', '越南', 'Vietnam'),
  row('ID', '62', '印度尼西亚', '印尼', 'Indonesia'),
  row('PH', '63', '菲律宾', '菲律賓', 'Philippines'),
  row('IN', '91', '印度', '印度', 'India'),
  row('AE', '971', '阿联酋', '阿聯酋', 'UAE'),
  row('SA', '966', '沙特阿拉伯', '沙烏地阿拉伯', 'Saudi Arabia'),
  row('DE', '49', '德国', '德國', 'Germany'),
  row('FR', '33', '法国', '法國', 'France'),
  row('IT', '39', '意大利', '義大利', 'Italy'),
  row('ES', '34', '西班牙', '西班牙', 'Spain'),
  row('NL', '31', '荷兰', '荷蘭', 'Netherlands'),
  row('PT', '351', '葡萄牙', '葡萄牙', 'Portugal'),
  row('CH', '41', '瑞士', '瑞士', 'Switzerland'),
  row('AT', '43', '奥地利', '奧地利', 'Austria'),
  row('BE', '32', '比利时', '比利時', 'Belgium'),
  row('IE', '353', '爱尔兰', '愛爾蘭', 'Ireland'),
  row('SE', '46', '瑞典', '瑞典', 'Sweden'),
  row('NO', '47', '挪威', '挪威', 'Norway'),
  row('DK', '45', '丹麦', '丹麥', 'Denmark'),
  row('FI', '358', '芬兰', '芬蘭', 'Finland'),
  row('PL', '48', '波兰', '波蘭', 'Poland'),
  row('GR', '30', '希腊', '希臘', 'Greece'),
  row('RU', '7', '俄罗斯', '俄羅斯', 'Russia'),
  row('TR', '90', '土耳其', '土耳其', 'Turkey'),
  row('BR', '55', '巴西', '巴西', 'Brazil'),
  row('MX', '52', '墨西哥', '墨西哥', 'Mexico'),
];

/** The region when nothing better is known. */
export const DEFAULT_CC = 'CN';

/** Not offered, unless the server says otherwise. */
export const DEFAULT_CLOSED_DIALS: readonly string[] = ['7', '52', '60', '62', '63', '84', '966'];
