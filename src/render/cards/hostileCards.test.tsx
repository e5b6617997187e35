import { chartId, chartRecord } from '@service/cards/charts';
import { platformCards } from '@service/cards/platformCards';
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { hostileCopies } from '@test/hostileRecords';
import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { platformCard } from '@/api/endpoints/chat/replySources';
import {
  parseApps,
  parseBuild,
  parseCalendars,
  parseDeck,
  parseMaps,
  parseSkills,
} from '@/render/markup/cardTags';
import { parseStructuredChartMarkers } from '@/render/markup/chartMarkers';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { AppShareCard } from './AppShareCard';
import { AppBuild } from './builds/AppBuild';
import { jobFromMessage } from './builds/buildJob';
import { FileBuild } from './builds/FileBuild';
import { CalendarChangeCard } from './CalendarChangeCard';
import { normalizeStructuredChart } from './charts/chartRecords';
import { Chart } from './charts/StructuredChartCard';
import { DeckCard } from './deck/DeckCard';
import { UICard } from './interface-cards/UICard';
import { uiCardsOf } from './interface-cards/uiCards';
import { MapCard } from './map/MapCard';
import { InlinePlatformGallery } from './platform/InlinePlatformGallery';
import { AskAnsweredRow } from './questions/AskAnsweredRow';
import { AskQuestionForm } from './questions/AskQuestionForm';
import { askQuestionOf, askRecordsOf } from './questions/askRecords';
import { SkillCard } from './SkillCard';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const tag = (name: string, body: unknown) => `<${name}>${JSON.stringify(body)}</${name}>`;
const step = (name: string, output: unknown) => [{ id: '1', name, output: JSON.stringify(output) }];

type CardSample = readonly [name: string, sample: object, draw: (record: unknown, key: string) => ReactNode];

function drawResults(record: unknown, key: string) {
  const meta = platformCard(record);
  const entries = (meta?.items ?? []).flatMap((item) => (item && meta ? [{ item, meta }] : []));
  return <InlinePlatformGallery key={key} entries={entries} />;
}

const cardSamples: readonly CardSample[] = [
  ...Object.entries(platformCards('https://example.com/a.mp4')).map(
    ([name, sample]): CardSample => [name, sample, drawResults],
  ),
  [
    'calculator',
    {
      title: 'T',
      currency: 'EUR',
      inputs: ['number', 'slider', 'stepper', 'choice', 'toggle'].map((type) => ({
        id: type,
        type,
        label: type,
        value: 2,
        min: 1,
        max: 5,
        step: 1,
        options: [{ value: 2, label: 'two' }],
      })),
      rows: [
        { id: 'a', label: 'A', value: '=number * slider', format: 'currency', decimals: 2 },
        { label: 'B', value: '=a + 1', format: 'percent', emphasis: 'hero' },
      ],
    },
    (card, key) =>
      uiCardsOf(step('show_card', { status: 'shown', card })).map((found) => (
        <UICard key={key} cardId={key} card={found.card} />
      )),
  ],
  [
    'question',
    {
      question: 'Q',
      options: ['A', 'B'],
      questions: [
        { question: 'Q', options: ['A', 'B'], multiple: true },
        { question: 'R', options: ['C', 'D'] },
      ],
    },
    (record, key) => {
      const payload = { ...Object(record), answer: 'Q\nA' };
      const ask = askQuestionOf(step('ask_user_question', { ...payload, status: 'shown' }));
      const [answered] = askRecordsOf(step('ask_user_question', { ...payload, status: 'answered' }), 'all');
      return [
        ask && <AskQuestionForm key={key} ask={ask} onDraftChange={() => {}} onSend={async () => {}} />,
        answered && <AskAnsweredRow key={`${key} answered`} {...answered} />,
      ];
    },
  ],
  [
    'app',
    { url: 'https://example.com', id: '1', token: 't', title: 'T' },
    (body, key) => parseApps(tag('qelapp', body)).map((data) => <AppShareCard key={key} data={data} />),
  ],
  [
    'skill',
    { id: '1', name: 'N', description: 'D', stars: 12, files: 2, repo: 'r', added: true },
    (body, key) => parseSkills(tag('qelskill', body)).map((data) => <SkillCard key={key} data={data} />),
  ],
  [
    'calendar',
    { action: 'update', event: { id: '1', title: 'T', start_at: '2026-01-01T10:00:00Z', all_day: false } },
    (body, key) =>
      parseCalendars(tag('qelcalendar', body)).map((data) => <CalendarChangeCard key={key} data={data} />),
  ],
  [
    'build',
    {
      jobId: 'j',
      resourceType: 'file',
      status: 'done',
      title: 'T',
      steps: [{ tool: 'a', path: 'b', status: 'running', detail: 'd', diff: 'e' }],
      file: { file: 'a/b.html', name: 'b.html', ext: 'html', conversation_id: 'c' },
      fileId: '7',
      version: 2,
      url: 'https://example.com',
    },
    (body, key) =>
      parseBuild(tag('qelbuild', body)).map((data) => {
        const Build = data.resourceType === 'file' ? FileBuild : AppBuild;
        return <Build key={key} data={data} job={jobFromMessage(data)} isLink={false} messageId="m" />;
      }),
  ],
  [
    'video',
    {
      jobId: 'j',
      resourceType: 'file',
      status: 'done',
      file: { file: 'a/b.mp4', name: 'b.mp4', ext: 'mp4', conversation_id: 'c' },
    },
    (body, key) =>
      parseBuild(tag('qelbuild', body)).map((data) => (
        <FileBuild key={key} data={data} job={jobFromMessage(data)} isLink={false} messageId="m" />
      )),
  ],
  [
    'deck',
    { slides: ['a.png', 'b.png'], pptx: 'a.pptx', pdf: 'a.pdf', title: 'T', template: 'noir', spec: 's' },
    (body, key) => {
      const deck = parseDeck(tag('qeldeck', body));
      return deck && <DeckCard key={key} data={deck} conversationId="c" />;
    },
  ],
  [
    'map',
    { q: 'Q', name: 'N', to: 'T', from: 'F', lat: 1, lng: 2, mode: 'walk' },
    (body, key) => parseMaps(tag('qelmap', body)).map((data) => <MapCard key={key} data={data} />),
  ],
  [
    'mark of a chart',
    { v: 1, id: chartId(1), ref: 1 },
    (body) => parseStructuredChartMarkers(tag('qelviz', body)).map(() => null),
  ],
  ...[1, 4, 5].map(
    (number): CardSample => [
      `chart ${number}`,
      chartRecord(chartId(number)) ?? {},
      (record, key) => {
        const chart = normalizeStructuredChart(record, chartId(number));
        return chart && <Chart key={key} spec={chart.spec} />;
      },
    ],
  ),
];

const offline = new QueryClient({
  defaultOptions: { queries: { enabled: false, gcTime: Number.POSITIVE_INFINITY } },
});

test.each(cardSamples)("a card with a damaged record doesn't crash: %s", (_, sample, draw) => {
  const errors = jest.spyOn(console, 'error').mockImplementation(() => {});
  const cards = hostileCopies(sample, 60).map((record, index) => draw(record, String(index)));
  render(
    <OnPhone>
      <QueryClientProvider client={offline}>
        <ToastProvider>{cards}</ToastProvider>
      </QueryClientProvider>
    </OnPhone>,
  );
  screen.unmount();
  expect(errors.mock.calls.map(([message]) => String(message).slice(0, 200))).toEqual([]);
  errors.mockRestore();
});
