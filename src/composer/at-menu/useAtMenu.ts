import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { session } from '@/api/session/session';
import { useCnSite } from '@/conversations/models/mainlandSite';
import { useUiLanguage } from '@/i18n/translation';
import { useDebounced } from '@/lib/useDebounced';
import { connectorListQuery, skillListQuery, skillSearchQuery } from '@/skills/skillQueries';
import { type AtMenu, type AtMenuOptions, buildAtMenu } from './atMenu';
import { type AtTrigger, parseAtTrigger } from './atTrigger';
import { useRecentPicks } from './recentPicks';

const SEARCH_AFTER_MS = 200;
const MOST_FOUND = 8;

type Selected = Pick<AtMenuOptions, 'selectedScenario' | 'selectedConnectorIds' | 'selectedSkillId'>;

type AtMenuInput = Selected & {
  text: string;
  /** Null means the end of the text. */
  caret: number | null;
  enabled?: boolean;
};

export type OpenAtMenu = {
  trigger: AtTrigger;
  menu: AtMenu;
  dismiss: () => void;
};

export function useAtMenu({ text, caret, enabled = true, ...selected }: AtMenuInput): OpenAtMenu | null {
  const [dismissed, setDismissed] = useState<number | null>(null);
  const found = enabled ? parseAtTrigger(text, caret) : null;
  if (!found && dismissed !== null) setDismissed(null);
  const trigger = found?.start === dismissed ? null : found;
  const menu = useMenu(trigger?.query ?? null, selected);
  return trigger && menu && { trigger, menu, dismiss: () => setDismissed(trigger.start) };
}

function useMenu(query: string | null, selected: Selected): AtMenu | null {
  const ownerId = session.getUserId() ?? '';
  const language = useUiLanguage();
  const cn = useCnSite();
  const recent = useRecentPicks(ownerId);
  const enabled = query !== null && ownerId !== '';
  const connectors = useQuery({ ...connectorListQuery(ownerId), enabled });
  const skills = useQuery({ ...skillListQuery(ownerId), enabled });

  const wanted = query?.trim() ?? '';
  const asked = useDebounced(wanted, SEARCH_AFTER_MS);
  const { data: found } = useQuery({
    ...skillSearchQuery(ownerId, asked),
    enabled: enabled && asked !== '' && asked === wanted,
  });

  if (query === null) return null;
  return buildAtMenu({
    ...selected,
    query,
    language,
    cn,
    sources: connectors.data?.platforms ?? [],
    skills: skills.data?.skills ?? [],
    remoteSkills: asked === wanted ? (found?.skills ?? []).slice(0, MOST_FOUND) : [],
    recentConnectors: recent.connectors,
    recentSkills: recent.skills,
    loadingSources: connectors.isLoading,
    loadingSkills: skills.isLoading,
  });
}
