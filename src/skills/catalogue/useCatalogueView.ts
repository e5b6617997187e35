import { useDeferredValue, useState } from 'react';
import type { ConnectorGroup, SkillCategory } from '@/skills/records/categories';
import { asScope, type Jump, type Scope } from './catalogueSections';

type Chosen = {
  scope: Scope;
  category: SkillCategory | 'all';
  group: ConnectorGroup | 'all';
  /** Increases with every choice, which scrolls the list to its top. */
  choice: number;
};

export function useCatalogueView(asked: { scope?: string; scopeNonce?: string }) {
  const [seenNonce, setSeenNonce] = useState(asked.scopeNonce);
  const [text, setText] = useState('');
  const [chosen, setChosen] = useState<Chosen>({
    scope: asScope(asked.scope) ?? 'skills',
    category: 'all',
    group: 'all',
    choice: 0,
  });
  const choose = (change: Partial<Chosen>) =>
    setChosen((last) => ({ ...last, ...change, choice: last.choice + 1 }));

  const show = ({ scope, category }: Jump) =>
    choose({ scope, ...(category && { category }), ...(scope === 'connectors' && { group: 'all' }) });

  if (asked.scopeNonce !== seenNonce) {
    setSeenNonce(asked.scopeNonce);
    const scope = asScope(asked.scope);
    if (scope) show({ scope });
  }

  return {
    ...chosen,
    text,
    query: useDeferredValue(text).trim(),
    setText,
    setScope: (scope: Scope) => choose({ scope }),
    setCategory: (category: Chosen['category']) => choose({ category }),
    setGroup: (group: Chosen['group']) => choose({ group }),
    show,
  };
}
