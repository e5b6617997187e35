/*
 * Checks the titles and subtitles of gift and share cards in English, including unknown dates,
 * unusable links and file types without a file extension. The texts are compared as users read
 * them, so a changed translation can fail these tests too.
 */
import type { RoomShare } from '@/api/records/room';
import { t } from '@/i18n/translation';
import { shareViewerT } from '@/sharing/texts/shareTexts';
import { creditGiftTexts, membershipGiftTexts, shareKindOf, shareTexts } from './cardTexts';

const TOKEN = 'b9000000-0000-4000-8000-000000000001';
/**
 * Far enough ahead that a plan with this end counts as running.
 */
const later = '2100-01-05T12:00:00Z';

test('a gift of credits shows its amount and status', () => {
  const gift = { id: 'g', amount: 1234567, asset: 'credits', status: 'pending' };
  expect(creditGiftTexts(gift, t, 'en')).toEqual({
    title: '1,234,567 Credits',
    subtitle: 'Gifts · Awaiting claim',
  });
  expect(creditGiftTexts({ ...gift, amount: 1 }, t, 'en').title).toBe('1 Credit');
});

// Multiples of seven days read as weeks, other numbers as days, and zero days leave the duration
// to the months. "soon" can't be read as a date, so that plan counts as ended.
test.each([
  [{ days: 7, ends_at: later }, /^1 week · until .*2100/],
  [{ days: 14, ends_at: later }, /^2 weeks/],
  [{ days: 10, ends_at: later }, /^10 days/],
  [{ days: 0, months: 1, ends_at: later }, /^1 month · until/],
  [{ months: 3, ends_at: '2020-01-01' }, /^3 months · Ended$/],
  [{ days: 7, ends_at: later, ended_at: '2026-01-01' }, /· Ended$/],
  [{ days: 7, ends_at: 'soon' }, /· Ended$/],
])('a gifted plan %j', (gift, subtitle) => {
  expect(membershipGiftTexts({ tier: 'gold', ...gift }, t, 'en')).toEqual({
    title: 'gold membership',
    subtitle: expect.stringMatching(subtitle),
  });
});

// The MIME type with a capital letter and a charset must still give TXT. The chat's token and the
// script URL are refused, which adds the "no longer works" text.
test.each<[RoomShare, string]>([
  [{ kind: 'file', title: 'report.pdf', share_token: TOKEN }, 'report: File · PDF'],
  [
    { kind: 'file', title: 'notes', mime_type: 'Text/plain; charset=utf-8', share_token: TOKEN },
    'notes: File · TXT',
  ],
  [{ kind: 'chat', share_token: '../x' }, 'Chat: Chat · This link no longer works'],
  [{ kind: 'app', title: 'Map', url: 'javascript:alert(1)' }, 'Map: App · This link no longer works'],
  [{ kind: 'app', title: 'Map', url: 'https://maps.example/x' }, 'Map: App · maps.example'],
  [{ kind: 'member', title: 'Dinner', resource_id: '5', role: 'member' }, 'Dinner: Chat invite · Can chat'],
])('a share %j', (share, expected) => {
  // The fallback only satisfies the type checker, since the table holds known kinds only.
  const kind = shareKindOf(share) ?? 'app';
  const { title, subtitle } = shareTexts(share, kind, { mine: true, copy: shareViewerT('en') });
  expect(`${title}: ${subtitle}`).toBe(expected);
});
