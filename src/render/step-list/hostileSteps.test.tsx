/*
 * Feeds damaged copies of step records and of share-image bodies to the code that renders them,
 * and expects neither a crash nor a console error. Both tests follow the same path: hostileCopies
 * varies a good sample, each copy becomes one view, and errorsWhileRendering mounts all views
 * together and returns what was logged. An empty list is the only passing result, so a failure
 * shows the messages themselves.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { hostileCopies } from '@test/hostileRecords';
import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { historyTools, type ToolRow, toolRow } from '@/conversations/reply/toolRows';
import { applyLanguage, t } from '@/i18n/translation';
import { stepSamples } from '@/render/gallery/stepSamples';
import { ShareMarkdown } from '@/render/share-image/ShareMarkdown';
import { cleanShareMarkdown } from '@/render/share-image/shareMarkdown';
import { liveStepLabel } from '@/render/steps/labels/runningLabel';
import { ToolActivity } from './ToolActivity';

jest.mock('expo-router', () => ({ useRouter: () => ({}) }));

/**
 * No query may start a request here. The infinite gcTime keeps unused queries from setting a
 * clean-up timer, which could hold the test run open.
 */
const offline = new QueryClient({
  defaultOptions: { queries: { enabled: false, gcTime: Number.POSITIVE_INFINITY } },
});

function errorsWhileRendering(views: readonly ReactNode[]): string[] {
  const errors = jest.spyOn(console, 'error').mockImplementation(() => {});
  render(
    <OnPhone>
      <QueryClientProvider client={offline}>{views}</QueryClientProvider>
    </OnPhone>,
  );
  // Unmounting happens while the spy is still in place, so that complaints from clean-up are
  // collected too.
  screen.unmount();
  // Read before mockRestore, which also clears the recorded calls.
  const complaints = errors.mock.calls.map(([message]) => String(message).slice(0, 200));
  errors.mockRestore();
  return complaints;
}

const TOOLS = [
  'platform_search',
  'connector_api',
  'local_computer',
  'local_patch',
  'illustrator',
  'my_files',
  'knowledge_base',
  'scheduled_tasks',
  'stop_task',
  'hand_off',
  'my_bots',
  'use_skill',
];
/**
 * The ids h0 to h11 are distinct because open steps are looked up by id. One input holds fields
 * for many tools at once.
 */
const others = TOOLS.map((name, at) => ({
  id: `h${at}`,
  name,
  status: 'completed',
  input: { action: 'read', platform: 'jd', kind: 'posts', id: 1, files: ['a'], path: 'a/b', bot_id: 'b' },
  output: { bot: { name: 'B' }, computer: 'C', items: [{ title: 'T', url: 'https://example.com' }] },
}));

test.each(Object.entries({ ...stepSamples, others }))(
  "steps with damaged records don't crash: %s",
  (_, steps) => {
    const lists = hostileCopies(steps, 24).map((copy, index) => {
      // Damage can reach the outermost array as well; such a copy counts as an empty list.
      const list = Array.isArray(copy) ? copy : [];
      // Half of the lists as they are streamed, half as they are saved.
      return index % 2 ? (historyTools(list) ?? []) : list.map(toolRow).filter((row) => row !== undefined);
    });
    applyLanguage('en');
    const wording = { t, language: 'en', bots: [] } as const;
    const open = (tools: readonly ToolRow[]) => Object.fromEntries(tools.map(({ id }) => [id, true]));
    const views = lists.map((tools, index) => {
      // The label is thrown away: this call only has to get through without throwing.
      tools.map((row) => liveStepLabel(row, wording));
      return <ToolActivity key={String(index)} tools={tools} expanded expandedTools={open(tools)} />;
    });
    expect(errorsWhileRendering(views)).toEqual([]);
  },
);

const BODIES = {
  qelbuild: {
    resourceType: 'file',
    title: 'T',
    version: 2,
    conversationId: 'c',
    file: { name: 'a.mp4', file: 'a.mp4', ext: 'mp4' },
  },
  qelplatform: { id: 'ca4d0000-0000-4000-8000-000000000001' },
  qelloc: { name: 'N', addr: 'A' },
  qelapp: { title: 'T', url: 'https://example.com' },
};

test.each(Object.entries(BODIES))("a share image with a damaged %s doesn't crash", (tag, body) => {
  // Each damaged body is written as JSON inside its tag, between two lines of ordinary text, and
  // passes through cleanShareMarkdown before it is rendered.
  const views = hostileCopies(body, 60).map((copy, index) => {
    const text = cleanShareMarkdown(`A\n<${tag}>${JSON.stringify(copy)}</${tag}>\nB`, 'en');
    return <ShareMarkdown key={String(index)} text={text} width={300} langIndex={2} />;
  });
  expect(errorsWhileRendering(views)).toEqual([]);
});
