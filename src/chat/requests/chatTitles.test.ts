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
