/*
 * Plays a reply that hands work to helpers in three ways: an agent with steps of its own, a
 * workflow that reports on a list of agents, and an expert that reports progress. The first
 * finishes before the others begin. The workflow and the expert then stay open together while the
 * text goes on, and end after the last agent.
 */
import type { Script } from './scene';

const HARBOURS = ['Hamburg', 'Rotterdam', 'Antwerp'];

/**
 * The optional fields are missing while an agent runs, and are filled in when it ends.
 */
type Agent = {
  phase: number;
  label: string;
  state: string;
  tool_uses?: number;
  tokens?: number;
  duration_ms?: number;
  result?: string;
};

export const agents: Script = async ({ say, step, pause }) => {
  await say('Three harbours at once: I send out some helpers.\n\n');
  const helper = step('agent', {
    description: 'Find harbour statistics',
    prompt: 'Find out how many boats lie in the harbour in winter, and since when this is counted.',
  });
  // The third argument places this step under the helper instead of directly under the reply.
  const search = step('web_search', { query: 'harbour statistics' }, helper.id);
  await pause(900);
  search.end({ results: [{ title: 'Harbour office', url: 'https://harbour.example.com' }] });
  const page = step('web_extract', { url: 'https://harbour.example.com' }, helper.id);
  await pause(900);
  page.end('84 boats in winter, counted since 1998.');
  helper.tell({ tool_uses: 2, tokens: 12_345, duration_ms: 1800 });
  helper.end('The harbour office counts **84 boats** in winter, since 1998.');

  const workflow = step('workflow', {
    name: 'Compare harbours',
    script: 'for harbour in harbours:\n    agent(f"Count the boats in {harbour}")\nagent("Compare them")',
  });
  const sent: Agent[] = [];
  // Sends the full picture each time. The agents are copied, because the same objects are changed
  // later and an earlier report must not change with them. Failed ones count as done; the total is
  // 3 harbours and the comparison, so 4.
  const tell = () =>
    workflow.tell({
      name: 'Compare harbours',
      phases: [
        { index: 1, title: 'Count' },
        { index: 2, title: 'Compare' },
      ],
      agents: sent.map((agent) => ({ ...agent })),
      agents_done: sent.filter(({ state }) => state !== 'running').length,
      agents_total: HARBOURS.length + 1,
    });
  const expert = step('expert_task', {
    task: 'Judge whether the northern quay is safe for boats of 14 metres.',
  });

  for (const harbour of HARBOURS) {
    const agent: Agent = { phase: 1, label: harbour, state: 'running' };
    // Added before `tell`, so that the report shows it as running, and before `sent.length` is
    // read, so that the ladders start at 1.
    sent.push(agent);
    tell();
    await say(`${harbour} is being counted while I write this. `);
    expert.progress(`Looks at ladder ${sent.length}\n`);
    await pause(1200);
    // One failure shows that the workflow goes on regardless: after Rotterdam, 2 of 4 are done.
    const failed = harbour === 'Rotterdam';
    Object.assign(agent, {
      state: failed ? 'failed' : 'completed',
      tool_uses: 3,
      tokens: 4200,
      duration_ms: 2100,
      result: failed ? 'The list can’t be read.' : '1,200 berths, a third of them empty.',
    });
    tell();
  }
  // Phase 2 starts when all of phase 1 has ended, at 3 of 4 done.
  const last: Agent = { phase: 2, label: 'Both that answered', state: 'running' };
  sent.push(last);
  tell();
  await pause(1500);
  Object.assign(last, { state: 'completed', tool_uses: 1, tokens: 900, duration_ms: 1500 });
  tell();
  workflow.end('Hamburg is the larger one.');
  expert.tell({ tool_uses: 7, tokens: 48_000, duration_ms: 6000 });
  expert.end({
    summary: 'The quay is **safe** for boats up to 14 metres.\n\n- Bollards: sound\n- Ladders: two missing',
  });
  await say('\n\nHamburg is larger than Antwerp; Rotterdam did not answer. The northern quay is safe.');
};
