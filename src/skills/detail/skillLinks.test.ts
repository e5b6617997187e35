/*
 * Checks which file of a fixed list a link between a skill's files leads to, and which links lead
 * nowhere.
 */
import { resolveBundled } from './skillLinks';

const files = ['SKILL.md', 'README.md', 'x.md', 'guide.md', 'docs/api.md', 'scripts/run.py'].map((path) => ({
  path,
}));

// Steps above the root are dropped, so "../../x.md" finds "x.md", whereas "../../etc/passwd"
// becomes "etc/passwd", which isn't listed.
test.each([
  ['scripts/run.py', 'SKILL.md', 'scripts/run.py'],
  ['./docs/../README.md', 'SKILL.md', 'README.md'],
  ['../../x.md', 'SKILL.md', 'x.md'],
  ['../api.md', 'docs/guide/intro.md', 'docs/api.md'],
  ['guide.md#setup', 'SKILL.md', 'guide.md'],
  ['guide.md?raw=1#a', 'SKILL.md', 'guide.md'],
  ['../../etc/passwd', 'SKILL.md', null],
  ['https://guide.md', 'SKILL.md', null],
  ['/guide.md', 'SKILL.md', null],
  ['#guide.md', 'SKILL.md', null],
  ['guide%2Emd', 'SKILL.md', null],
])('the link %s in %s opens %s', (link, from, expected) => {
  expect(resolveBundled(link, from, files)?.path ?? null).toBe(expected);
});
