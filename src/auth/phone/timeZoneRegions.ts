const ZONES: Readonly<Record<string, string>> = {
  CN: 'Asia/Shanghai Asia/Urumqi Asia/Chongqing Asia/Chungking Asia/Harbin PRC',
  HK: 'Asia/Hong_Kong Hongkong',
  MO: 'Asia/Macau Asia/Macao',
  TW: 'Asia/Taipei ROC',
  US: 'America/New_York America/Chicago America/Denver America/Los_Angeles America/Phoenix America/Anchorage America/Detroit America/Boise America/Juneau America/Adak Pacific/Honolulu',
  CA: 'America/Toronto America/Montreal America/Vancouver America/Edmonton America/Winnipeg America/Regina America/Halifax America/St_Johns America/Moncton America/Whitehorse',
  GB: 'Europe/London GB',
  NZ: 'Pacific/Auckland NZ',
  SG: 'Asia/Singapore Singapore',
  MY: 'Asia/Kuala_Lumpur Asia/Kuching',
  JP: 'Asia/Tokyo Japan',
  KR: 'Asia/Seoul ROK',
  TH: 'Asia/Bangkok',
  VN: 'Asia/Ho_Chi_Minh Asia/Saigon',
  ID: 'Asia/Jakarta Asia/Pontianak Asia/Makassar Asia/Jayapura',
  PH: 'Asia/Manila',
  IN: 'Asia/Kolkata Asia/Calcutta',
  AE: 'Asia/Dubai',
  SA: 'Asia/Riyadh',
  DE: 'Europe/Berlin',
  FR: 'Europe/Paris',
  IT: 'Europe/Rome',
  ES: 'Europe/Madrid Atlantic/Canary',
  NL: 'Europe/Amsterdam',
  PT: 'Europe/Lisbon Atlantic/Madeira Atlantic/Azores Portugal',
  CH: 'Europe/Zurich',
  AT: 'Europe/Vienna',
  BE: 'Europe/Brussels',
  IE: 'Europe/Dublin Eire',
  SE: 'Europe/Stockholm',
  NO: 'Europe/Oslo',
  DK: 'Europe/Copenhagen',
  FI: 'Europe/Helsinki',
  PL: 'Europe/Warsaw Poland',
  GR: 'Europe/Athens',
  RU: 'Europe/Moscow',
  TR: 'Europe/Istanbul Asia/Istanbul Turkey',
  BR: 'America/Sao_Paulo America/Fortaleza America/Recife America/Bahia America/Belem America/Manaus',
  MX: 'America/Mexico_City America/Cancun America/Monterrey America/Merida America/Tijuana America/Chihuahua America/Hermosillo America/Mazatlan',
};

const regions = new Map(
  Object.entries(ZONES).flatMap(([region, names]) => names.split(' ').map((name) => [name, region] as const)),
);

const PREFIXES = [
  ['Australia/', 'AU'],
  ['US/', 'US'],
  ['America/Indiana/', 'US'],
  ['America/Kentucky/', 'US'],
  ['America/North_Dakota/', 'US'],
  ['Canada/', 'CA'],
  ['Brazil/', 'BR'],
  ['Mexico/', 'MX'],
] as const;

export const timeZoneRegion = (zone: string): string =>
  regions.get(zone) ?? PREFIXES.find(([prefix]) => zone.startsWith(prefix))?.[1] ?? '';
