import { withBuildCost } from './buildJobs';

const build = {
  jobId: 'j',
  kind: 'generate',
  mode: 'workspace',
  phase: 'done',
  resourceType: 'file',
  turnCost: { credits: 2, unit: 1, file_coder_credits: 2, tokens: 10 },
} as const;

test('a reply costs what was built for it, once, in its own unit', () => {
  const cost = withBuildCost({ credits: 500, unit: 1000, tokens: 5 }, build);
  expect(cost).toMatchObject({
    credits: 2500,
    unit: 1000,
    tokens: 15,
    file_coder_credits: 2000,
    file_coder_jobs: ['j'],
  });
  expect(withBuildCost(cost, build)).toBe(cost);
  expect(withBuildCost(undefined, build)).toMatchObject({ credits: 2, unit: 1 });
  // Costs without a unit are in thousandths of a credit.
  expect(withBuildCost({ credits: 3, unit: 1 }, { ...build, turnCost: { credits: 1500 } })).toMatchObject({
    credits: 4500,
    unit: 1000,
  });
});
