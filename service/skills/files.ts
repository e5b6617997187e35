import type { Skill } from './library';

type SkillFile = { path: string; content: string; text: boolean };

const text = (path: string, content: string): SkillFile => ({ path, content, text: true });

const SCRIPT = `#!/usr/bin/env python3
"""Says which points of the list a draft has missed."""
import sys

POINTS = ["purpose", "reader", "next step"]


def missed(draft: str) -> list[str]:
    return [point for point in POINTS if point not in draft.lower()]


if __name__ == "__main__":
    for point in missed(sys.stdin.read()):${' '.repeat(40)}# one in each line
        print(f"missing: {point}")
`;

const COMPANIONS: readonly SkillFile[] = [
  text(
    'checklist.md',
    '# Checklist\n\n- Is the purpose in the first line?\n- Does it end with a next step?\n\n[How to go about it](docs/guide/intro.md) · [清单](docs/%E6%B8%85%E5%8D%95.md) · [The program](scripts/check.py) · [Up there](../../etc/passwd) · [On the web](https://example.com/guide)',
  ),
  text(
    'docs/guide/intro.md',
    '# How to go about it\n\nBegin with what the reader wants. The words are in [the other document](../api.md#words), the list is [here](../../checklist.md?raw=1).',
  ),
  text('docs/api.md', '# Words\n\n`purpose`, `reader`, `next step`. Back to [the guide](guide/intro.md).'),
  text('docs/清单.md', '# 清单\n\n- 目的\n- 读者\n- 下一步'),
  text('scripts/check.py', SCRIPT),
  { path: 'assets/cover.png', content: '', text: false },
  text('LICENSE', 'Free to use, change and hand on.'),
];

/** The files of a skill. Paths are looked up in this list, never on disk. */
export function skillFiles({ instructions, handwritten }: Skill): SkillFile[] {
  return [text('SKILL.md', instructions), ...(handwritten ? [] : COMPANIONS)];
}

const MORE = { path: 'examples', count: 40 };

export function fileListOf(skill: Skill) {
  const files = skillFiles(skill);
  const isLarge = skill.slug === 'slides';
  return {
    files: files.map(({ path, content, text: isText }) => ({
      path,
      size: isText ? Buffer.byteLength(content) : 48_200,
      text: isText,
    })),
    total: files.length + (isLarge ? MORE.count : 0),
    more: isLarge ? [MORE] : [],
    tools: isLarge
      ? [
          { name: 'pandoc', version: '3.1', ready: true },
          { name: 'typst', version: '', ready: false },
        ]
      : [],
  };
}
