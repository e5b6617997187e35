/*
 * Makes the fixed data with which connector calls are answered: the endpoints a connector offers,
 * and JSON text shaped like a source's result. The endpoint list is built afresh at each call, so
 * changing one copy leaves the next untouched. Answers leave here as finished text, because their
 * ids are bare numbers that JavaScript can't hold exactly. The example wraps a short answer of the
 * same kind.
 */
import { serverTime } from '../core/time';

/** Endpoints with each kind of parameter. One connector has none. */
export function endpointsOf(connectorId: string) {
  if (connectorId === 'mailchimp') return [];
  return [
    {
      id: 'v2:search',
      title: '搜索',
      title_en: 'Search',
      description_zh: '按关键词查找，返回原始数据。',
      description_en: 'Looks for words, and gives what the source itself says.',
      method: 'GET',
      testable: true,
      has_example: true,
      credits: 2,
      params: [
        {
          name: 'q',
          type: 'string',
          required: true,
          sample: 'lighthouse',
          description_zh: '要查找的内容',
          description_en: 'What to look for\nA second line that nobody sees',
        },
        {
          name: 'limit',
          type: 'integer',
          sample: 20,
          description_zh: '数量，最多 100',
          description_en: 'How many, 100 at most',
        },
        { name: 'sort', type: 'string', required: true, sample: 'newest', enum: ['newest', 'popular'] },
        { name: 'page', type: 'integer', enum: [1, 2, 3] },
        { name: 'region', type: 'string', description_zh: '地区代码', description_en: 'Code of a country' },
      ],
    },
    { id: 'trending', title: '热门', title_en: 'Trending', method: 'GET', testable: true, credits: 0 },
    {
      id: 'details',
      title: '详情',
      title_en: 'Details',
      method: 'POST',
      testable: true,
      params: [
        {
          name: 'id',
          type: 'string',
          required: true,
          description_zh: '搜索结果中的编号',
          description_en: 'As a search gives it',
        },
      ],
    },
    {
      id: 'v2:open',
      title: '在应用中打开',
      title_en: 'Open in the app',
      description_zh: '在来源应用里查看结果。',
      description_en: 'Shows the result where it comes from.',
      testable: false,
    },
  ];
}

/** Many services answer with numbers too large for JavaScript: these are written as text first. */
const LONG_ID = /"#(\d+)"/g;
/**
 * Also decides `has_more`: only an answer of exactly this many items says that others follow.
 */
const ANSWER_ITEMS = 320;

/** An answer of about 80,000 characters, or shorter with fewer items. */
export function answerText(params: unknown, items = ANSWER_ITEMS): string {
  // The `#` marks ids that must end up as numbers. Place 0 gives `#7301234567890123456`, 19
  // digits, far above the 2^53 up to which JavaScript counts exactly.
  const answer = {
    asked: params,
    has_more: items === ANSWER_ITEMS,
    next: null,
    items: Array.from({ length: items }, (_, place) => ({
      id: `#7301234567890${String(123_456 + place)}`,
      title: `Lighthouse number ${place + 1}`,
      text: '“Keep clear”, says the sign; 涨潮时请勿靠近。 A quiet place, out of the wind \u2014 open all year.',
      likes: 1200 + place * 7,
      rating: 4.5,
      open: place % 3 === 0,
    })),
  };
  // Drops the quotes and the mark together. Parsing the result again in JavaScript would round the
  // ids.
  return JSON.stringify(answer).replace(LONG_ID, '$1');
}

/**
 * The answer goes in as it is, being JSON already; with 3 items its `has_more` is false.
 */
export const exampleText = () =>
  `{"captured_at":${JSON.stringify(serverTime())},"status":200,"elapsed_ms":1234,"data":${answerText({ q: 'lighthouse' }, 3)}}`;
