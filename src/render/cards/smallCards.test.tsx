/*
 * Renders small chat cards with sample data and checks the line each one shows and where a press
 * leads. Navigation and the API are replaced by mocks, so presses are judged by the arguments of
 * the call. Tables hold the variants of one card; an expected null means that the card must render
 * nothing at all. Every card gets the query client and theme from `renderCard`, and app builds get
 * a phone and toasts from `buildOf` besides.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { applyLanguage } from '@/i18n/translation';
import { openAppSection, pushPage } from '@/navigation/openRoutes';
import type { BuildBody, CalendarBody } from '@/render/markup/cardTags';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { AppShareCard } from './AppShareCard';
import { AppBuild } from './builds/AppBuild';
import { jobFromMessage } from './builds/buildJob';
import { CalendarChangeCard } from './CalendarChangeCard';
import { SkillCard } from './SkillCard';

// Jest lifts these mocks above the imports, so the cards already load the replaced modules.
jest.mock('@/navigation/openRoutes', () => ({ openAppSection: jest.fn(), pushPage: jest.fn() }));
jest.mock('@/api/api', () => ({
  api: {
    markWorkOpened: jest.fn(),
    getWorkIcons: jest.fn(async () => ({ app: {}, doc: {} })),
    listMyApps: jest.fn(async () => [{ id: '5', token: 'a3000000-0000-4000-8000-000000000006' }]),
  },
}));

/**
 * Shared by all tests here, so a query result cached in one can still be there in the next.
 */
const queries = new QueryClient();
const renderCard = (card: React.ReactElement) =>
  render(<QueryClientProvider client={queries}>{card}</QueryClientProvider>, { wrapper: ThemeProvider });
const buildOf = (data: BuildBody) => (
  <OnPhone>
    <ToastProvider>
      <AppBuild data={data} job={jobFromMessage(data)} isLink={false} messageId="" />
    </ToastProvider>
  </OnPhone>
);

beforeEach(() => {
  // Fake timers come first, so that timers started by a card are held; `afterEach` puts the real
  // ones back.
  jest.useFakeTimers();
  // The expected lines are English, so the language is set before each render.
  applyLanguage('en');
  // Forgets the recorded calls but keeps the mocks' implementations, such as the app list. Without
  // it, a press in one row could satisfy the check in the next.
  jest.clearAllMocks();
});
afterEach(() => jest.useRealTimers());

// A foreign address shows its host in lower case, even if its path starts with "/api/" like the
// product's own. The product's relative address shows no host.
test.each([
  ['another site', 'https://Apps.Example.com/x?y', 'App · apps.example.com'],
  ['the product itself', '/api/apps/view/x/', 'App'],
  ['a foreign page that looks like ours', 'https://example.com/api/x', 'App · example.com'],
  ['an unsafe connection', 'http://example.com/x', null],
  ['a script', 'javascript:alert(1)', null],
])('an app on %s', (_, url, line) => {
  renderCard(<AppShareCard data={{ url, title: 'Budget', id: '5' }} improvable />);
  if (!line) return expect(screen.toJSON()).toBeNull();
  expect(screen.getByText(line)).toBeTruthy();
  fireEvent.press(screen.getByText('Budget'));
  // The address goes to the app page exactly as it came, with its capitals and query, though the
  // card's line shows only the host.
  expect(pushPage).toHaveBeenCalledWith({
    pathname: '/app-run',
    params: { url, title: 'Budget', appId: '5' },
  });
});

// "Updated" takes the place that the host has for a page from elsewhere.
test.each([
  ['https://example.com/api/x', 'App · example.com'],
  ['/api/apps/view/x/', 'App · Updated'],
])('a changed app on %s', (url, line) => {
  renderCard(buildOf({ jobId: '1', kind: 'chat', status: 'done', title: 'Budget', url }));
  expect(screen.getByText(line)).toBeTruthy();
});

test('a skill tells what it is made of', () => {
  // No file count is given, which reads as "0 files"; 12,345 stars are shortened to 12.3k.
  renderCard(<SkillCard data={{ id: '1', name: 'Notes', stars: 12_345, added: true }} />);
  expect(screen.getByText('Added · in all your chats · ★ 12.3k · 0 files')).toBeTruthy();
});

/**
 * Rows name only the fields they are about; the test fills in id and title.
 */
type Event = Partial<CalendarBody['event']>;

// Dates count as written: midnight at +14:00 is still February 28 in UTC, yet March 1 is expected.
// The end of an all-day event is exclusive, so an end on March 4 shows March 3. An end at exactly
// midnight shows 00:00 without the next day's date, while 01:00 gets it.
test.each<[string, Event, string | null, string?]>([
  ['late, far west', { start_at: '2026-03-01', all_day: true }, 'Sun, Mar 1 · All day', '2026-03-01'],
  ['written in a zone', { start_at: '2026-03-01T00:00:00+14:00', all_day: true }, 'Sun, Mar 1 · All day'],
  ['without an end', { start_at: '2026-03-01T09:30:00', location: 'Pier' }, 'Sun, Mar 1 · 09:30 · Pier'],
  [
    'through the night',
    { start_at: '2026-03-01T21:00:00', end_at: '2026-03-02T01:00:00' },
    'Sun, Mar 1 · 21:00 – Mon, Mar 2, 01:00',
  ],
  [
    'until midnight',
    { start_at: '2026-03-01T21:00:00', end_at: '2026-03-02T00:00:00' },
    'Sun, Mar 1 · 21:00 – 00:00',
  ],
  [
    'of three days',
    { start_at: '2026-03-01', end_at: '2026-03-04', all_day: true },
    'Sun, Mar 1 – Tue, Mar 3 · All day',
  ],
  ['without a start', { start_at: 'soon' }, null],
])('an event %s', (_, fields, text, date = '2026-03-01') => {
  renderCard(<CalendarChangeCard data={{ event: { id: '1', title: 'Boat trip', ...fields } }} />);
  if (!text) return expect(screen.toJSON()).toBeNull();
  expect(screen.getByText(text)).toBeTruthy();
  fireEvent.press(screen.getByText('Boat trip'));
  // The calendar opens on the day the event starts, also when it runs past midnight or over
  // several days.
  expect(openAppSection).toHaveBeenCalledWith(
    expect.objectContaining({ params: expect.objectContaining({ date, event: '1', section: 'calendar' }) }),
  );
});
