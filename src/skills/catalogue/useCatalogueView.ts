import { useDeferredValue, useState } from 'react';
import type { ConnectorGroup, SkillCategory } from '@/skills/records/categories';
import { asScope, type Scope, type ViewChange } from './catalogueSections';

type Choices = {
  scope: Scope;
  category: SkillCategory | 'all';
  group: ConnectorGroup | 'all';
  /** Increases with every choice, which scrolls the list to its top. */
  choiceCount: number;
};

/**
 * What the user has chosen to see. Other pages can ask for a scope, such as "connectors"; a new `scopeNonce` selects
 * it again.
 */
export function useCatalogueView(params: { scope?: string; scopeNonce?: string }) {
  const [lastNonce, setLastNonce] = useState(params.scopeNonce);
  const [text, setText] = useState('');
  const [choices, setChoices] = useState<Choices>({
    scope: asScope(params.scope) ?? 'skills',
    category: 'all',
    group: 'all',
    choiceCount: 0,
  });
  const choose = (change: Partial<Choices>) =>
    setChoices((last) => ({ ...last, ...change, choiceCount: last.choiceCount + 1 }));

  const changeView = ({ scope, category }: ViewChange) =>
    choose({ scope, ...(category && { category }), ...(scope === 'connectors' && { group: 'all' }) });

  if (params.scopeNonce !== lastNonce) {
    setLastNonce(params.scopeNonce);
    const scope = asScope(params.scope);
    if (scope) changeView({ scope });
  }

  return {
    ...choices,
    text,
    /** Follows `text` when there is time to draw its results, so that typing stays smooth. */
    query: useDeferredValue(text).trim(),
    setText,
    setScope: (scope: Scope) => choose({ scope }),
    setCategory: (category: Choices['category']) => choose({ category }),
    setGroup: (group: Choices['group']) => choose({ group }),
    changeView,
  };
}
