import { t } from '@/i18n/translation';
import { threadTitle } from './chatTitles';

test('markup is removed from chat titles, but not from the names of bots', () => {
  const titles = ['chat', 'bot'].map((kind) =>
    threadTitle({ id: '1', kind, title: '求 $x^2$ 的**导数**' }, t),
  );
  expect(titles).toEqual(['求 x² 的导数', '求 $x^2$ 的**导数**']);
});
