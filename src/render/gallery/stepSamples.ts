import type { ToolRow } from '@/conversations/reply/toolRows';

const step = (id: string, name: string, status: string, more: Partial<ToolRow> = {}): ToolRow => ({
  id,
  name,
  status,
  ...more,
});

const found = Array.from({ length: 25 }, (_, index) => ({
  title: `Harbour guide ${index + 1}: where the boats lie in winter`,
  url: `https://harbour.example.com/${index + 1}`,
  source: 'harbour.example.com',
}));

export const stepSamples: Readonly<Record<string, readonly ToolRow[]>> = {
  'One finished step': [
    step('a1', 'read_file', 'completed', {
      input: { file_path: '/srv/boats/notes.md' },
      output: '# Boats\n\nTwelve at the quay.',
    }),
  ],
  'Several kinds': [
    step('b1', 'read_file', 'completed', { input: { file_path: '/srv/boats/notes.md' }, output: '# Boats' }),
    step('b2', 'read_file', 'completed', {
      input: { file_path: '/srv/boats/2019.csv' },
      output: 'name,length\nAnna,12',
    }),
    step('b3', 'run_command', 'completed', {
      input: { command: 'cd /srv/boats && sort -k2 2019.csv | head' },
      output: { ok: true, exit_code: 0, output: 'Anna,12\nBerta,9\n\n', cwd: '/srv/boats' },
    }),
    step('b4', 'platform_search', 'completed', {
      input: { platform: 'xiaohongshu', keyword: 'harbour walk', kind: 'notes' },
      output: { notes: found.slice(0, 3) },
    }),
    step('b5', 'platform_search', 'completed', {
      input: { platform: 'amap', keyword: 'harbour', kind: 'place' },
      output: { items: [] },
    }),
    step('b6', 'web_search', 'completed', {
      input: { query: 'boats in winter' },
      output: { results: found },
    }),
    step('b7', 'read_file', 'error', { input: { file_path: '/srv/boats/2020.csv' }, output: 'No such file' }),
    step('b8', 'run_command', 'cancelled', {
      input: { description: 'Count all boats of the last ten years, one year after the other' },
    }),
  ],
  'Running alone': [
    step('c1', 'run_command', 'running', {
      input: { command: 'make test' },
      progress: Array.from({ length: 30 }, (_, index) => `ok ${index + 1} boats\n`).join(''),
      progressTruncated: true,
    }),
  ],
  'Running after others': [
    step('d1', 'web_search', 'completed', {
      input: { query: 'harbour' },
      output: { results: found.slice(0, 4) },
    }),
    step('d2', 'platform_search', 'running', { input: { platform: 'youtube', keyword: 'harbour' } }),
  ],
  Agents: [
    step('e1', 'agent', 'running', {
      input: {
        description: 'Find harbour statistics',
        prompt: 'Find out how many boats lie in the harbour, and since when.',
      },
      state: { tool_uses: 2, tokens: 12_345, duration_ms: 42_000 },
    }),
    step('e2', 'web_search', 'completed', {
      parent_id: 'e1',
      input: { query: 'harbour statistics' },
      output: { results: found.slice(0, 2) },
    }),
    step('e3', 'web_extract', 'running', {
      parent_id: 'e1',
      input: { url: 'https://harbour.example.com/1' },
    }),
    step('e4', 'workflow', 'running', {
      input: { name: 'Compare harbours', script: 'for harbour in harbours:\n  agent(harbour)' },
      state: {
        name: 'Compare harbours',
        agents_done: 2,
        agents_total: 4,
        phases: [
          { index: 1, title: 'Collect' },
          { index: 2, title: 'Compare' },
        ],
        agents: [
          {
            phase: 1,
            state: 'done',
            label: 'Hamburg',
            tool_uses: 4,
            tokens: 9100,
            duration_ms: 31_000,
            result: '1,200 berths.',
          },
          { phase: 1, state: 'failed', label: 'Rotterdam', tool_uses: 1, tokens: 900, duration_ms: 3000 },
          { phase: 2, state: 'running', label: 'Both', tool_uses: 2 },
        ],
      },
    }),
    step('e5', 'expert_task', 'completed', {
      input: { task: 'Judge whether the quay is safe.' },
      state: { tool_uses: 7, tokens: 48_000, duration_ms: 95_000 },
      output: {
        summary: 'The quay is **safe** for boats up to 14 m.\n\n- Bollards: sound\n- Ladders: two missing',
      },
    }),
  ],
  Waiting: [
    step('f1', 'request_approval', 'completed', {
      input: { category: 'purchase' },
      output: { status: 'pending' },
    }),
    step('f2', 'browser', 'completed', {
      input: { url: 'https://harbour.example.com' },
      output: { status: 'waiting_user' },
    }),
    step('f3', 'generate_video', 'queued', { input: { title: 'Harbour at dusk' } }),
  ],
  'Not saved here': [step('g1', 'run_command', 'completed', { detailsOmitted: true, detailsDeferred: true })],
};

export const thoughtSample = `**Looking at the harbour**

The user asks about boats. I should count those at the quay first, then those at the buoys.

**Choosing the sources**

The harbour office has a list for each year. The list of 2020 is missing, so I compare 2019 with 2021 and say so.

先看码头的名单，再核对浮筒上的船。`;

export const planSample = [
  { text: 'Read the lists of the harbour office', status: 'completed' },
  {
    text: 'Count the boats at the quay and at the buoys, and compare both with the year before',
    status: 'in_progress',
  },
  { text: 'Write it down', status: 'pending' },
];
