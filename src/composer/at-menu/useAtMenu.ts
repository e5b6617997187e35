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

const SEARCH_DELAY_MS = 200;
const MAX_REMOTE_SKILLS = 8;

type SelectedItems = Pick<AtMenuOptions, 'selectedScenario' | 'selectedConnectorIds' | 'selectedSkillId'>;

type AtMenuInput = SelectedItems & {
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
  /** Where the "@" is whose menu the user has closed. */
  const [dismissedStart, setDismissedStart] = useState<number | null>(null);
  const typed = enabled ? parseAtTrigger(text, caret) : null;
  if (!typed && dismissedStart !== null) setDismissedStart(null);
  const trigger = typed?.start === dismissedStart ? null : typed;
  const menu = useMenu(trigger?.query ?? null, selected);
  return trigger && menu && { trigger, menu, dismiss: () => setDismissedStart(trigger.start) };
}

/** Loads nothing while `query` is null. */
function useMenu(query: string | null, selected: SelectedItems): AtMenu | null {
  const ownerId = session.getUserId() ?? '';
  const language = useUiLanguage();
  const cn = useCnSite();
  const recent = useRecentPicks(ownerId);
  const enabled = query !== null && ownerId !== '';
  const connectors = useQuery({ ...connectorListQuery(ownerId), enabled });
  const skills = useQuery({ ...skillListQuery(ownerId), enabled });

  const search = query?.trim() ?? '';
  const debouncedSearch = useDebounced(search, SEARCH_DELAY_MS);
  const { data: found } = useQuery({
    ...skillSearchQuery(ownerId, debouncedSearch),
    enabled: enabled && debouncedSearch !== '' && debouncedSearch === search,
  });

  if (query === null) return null;
  return buildAtMenu({
    ...selected,
    query,
    language,
    cn,
    sources: connectors.data?.platforms ?? [],
    skills: skills.data?.skills ?? [],
    remoteSkills: debouncedSearch === search ? (found?.skills ?? []).slice(0, MAX_REMOTE_SKILLS) : [],
    recentConnectors: recent.connectors,
    recentSkills: recent.skills,
    loadingSources: connectors.isLoading,
    loadingSkills: skills.isLoading,
  });
}
