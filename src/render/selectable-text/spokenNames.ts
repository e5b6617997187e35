/** What screen readers say after a link, a list item or a quote. The text view fills in `{n}`. */
export const SPOKEN_NAMES = {
  en: {
    list: {
      bulletPoint: 'Bullet point',
      nestedBulletPoint: 'Nested bullet point',
      orderedItem: 'List item {n}',
      nestedOrderedItem: 'Nested list item {n}',
    },
    blockquote: { quote: 'Quote', nestedQuote: 'Nested quote' },
    rotor: { links: 'Link' },
  },
  'zh-CN': {
    list: {
      bulletPoint: '列表项',
      nestedBulletPoint: '嵌套列表项',
      orderedItem: '列表第 {n} 项',
      nestedOrderedItem: '嵌套列表第 {n} 项',
    },
    blockquote: { quote: '引用', nestedQuote: '嵌套引用' },
    rotor: { links: '链接' },
  },
  'zh-TW': {
    list: {
      bulletPoint: '清單項目',
      nestedBulletPoint: '巢狀清單項目',
      orderedItem: '清單第 {n} 項',
      nestedOrderedItem: '巢狀清單第 {n} 項',
    },
    blockquote: { quote: '引用', nestedQuote: '巢狀引用' },
    rotor: { links: '連結' },
  },
};
