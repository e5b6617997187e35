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

test('another assistant that is called like us goes by its id, too', () => {
  const titles = ['QEL AI', 'Ledger'].map((title) => threadTitle({ id: 'b1c2', kind: 'bot', title }, t));
  expect(titles).toEqual(['@b1c2 · QEL AI', 'Ledger']);
});
