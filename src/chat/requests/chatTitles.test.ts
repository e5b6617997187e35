import { t } from '@/i18n/translation';
import { threadTitle } from './chatTitles';

test('a friend’s chat that is called like the assistant says whose it is', () => {
  const own = { id: '1', kind: 'chat', title: 'AI assistant' };
  const shared = {
    ...own,
    share_role: 'member',
    owner: { user_id: 'b', name: 'My own', username: 'ben_01' },
  };
  const ownShared = { ...shared, share_role: 'owner' };
  const titles = [own, ownShared, shared, { ...shared, title: 'Garden in June' }].map((thread) =>
    threadTitle(thread, t),
  );
  expect(titles).toEqual(['AI assistant', 'AI assistant', '@ben_01 · AI assistant', 'Garden in June']);
});

test('a title reads like the words of a reply, and a name stays a name', () => {
  const titles = ['chat', 'bot'].map((kind) =>
    threadTitle({ id: '1', kind, title: '求 $x^2$ 的**导数**' }, t),
  );
  expect(titles).toEqual(['求 x² 的导数', '求 $x^2$ 的**导数**']);
});

test('another assistant that is called like us goes by its id, too', () => {
  const titles = ['QEL AI', 'Ledger'].map((title) => threadTitle({ id: 'b1c2', kind: 'bot', title }, t));
  expect(titles).toEqual(['@b1c2 · QEL AI', 'Ledger']);
});
