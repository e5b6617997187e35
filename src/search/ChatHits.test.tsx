/*
 * Renders a chat's hits from a raw server record and checks where a long excerpt is cut.
 */
import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import { normalizeConversation } from '@/api/records/conversation';
import { t } from '@/i18n/translation';
import { ChatHits } from './ChatHits';
import { chatHitGroups } from './chatHitGroups';

test("the found words are in the first lines, even if the server's excerpt begins long before them", () => {
  const excerpt = `${'字'.repeat(70)}积分和极限`;
  const hit = normalizeConversation({ id: 'a', title: '数学', excerpt, ranges: [[70, 72]], terms: ['积分'] });
  const [group] = chatHitGroups(hit ? [hit] : [], t, 'zh-CN');
  if (!group) throw new Error('No group');
  const ignore = () => {};
  render(<ChatHits group={group} terms={['积分']} isUnfolded={false} onToggle={ignore} onOpen={ignore} />, {
    wrapper: OnPhone,
  });
  // The match starts at 70, so 55 of the 70 filler characters go and 15 stay before it.
  expect(screen.getByText(`…${'字'.repeat(15)}积分和极限`)).toBeTruthy();
  // Found only if the marked word is a text element of its own.
  expect(screen.getByText('积分')).toBeTruthy();
});
