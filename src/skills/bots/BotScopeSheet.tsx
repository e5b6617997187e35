/*
 * Edits one of two limits of an assistant in a sheet: its connectors or its project, as `scope`
 * says. BotScopeSheet holds the drafts and the search text, and shows one picker below the search
 * field. That picker loads its own list and reports each choice upward, so nothing reaches
 * `onSave` until the user saves. Until a list has data, ListState stands in for it with a loading
 * or failed state.
 */
import { type UseQueryResult, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Bot } from '@/api/records/bot';
import { session } from '@/api/session/session';
import { connectorName } from '@/i18n/catalogNames';
import { notSavedMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { foldText } from '@/lib/foldText';
import { hasLoadFailed } from '@/lib/queryStatus';
import { PickerState } from '@/skills/PickerState';
import { connectorListQuery } from '@/skills/skillQueries';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { CheckLine } from '@/ui/controls/CheckLine';
import { useAttempt } from '@/ui/controls/useAttempt';
import { FormField } from '@/ui/forms/FormField';
import { ChoiceRow } from '@/ui/forms/FormSelect';
import { FormSheet } from '@/ui/forms/FormSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { projectsQuery } from '@/work/library/projectQueries';

/**
 * A patch carries one of the two keys, so saving one limit says nothing about the other. Null
 * lifts the limit, while an empty `connector_ids` list is a limit to no connector.
 */
type BotScope = { connector_ids: readonly string[] | null } | { project_id: string | null };

type BotScopeSheetProps = {
  bot: Bot;
  scope: 'connectors' | 'project';
  onClose: () => void;
  onSave: (scope: BotScope) => Promise<unknown>;
};

/** Limits an assistant to some connectors, or to the files of a project. */
export function BotScopeSheet({ bot, scope, onClose, onSave }: BotScopeSheetProps) {
  const { t } = useTranslation();
  const [search, setSearch] = useState('');
  // The prop only seeds the draft on mount; a later change of `bot` doesn't reach an open sheet. A
  // missing field becomes null, because the pickers compare with `=== null`.
  const [connectorIds, setConnectorIds] = useState(bot.connector_ids ?? null);
  const [projectId, setProjectId] = useState(bot.project_id ?? null);
  const { busy, error, attempt } = useAttempt(notSavedMessage);
  const isConnectors = scope === 'connectors';
  const save = async () => {
    const patch = isConnectors ? { connector_ids: connectorIds } : { project_id: projectId };
    // The sheet closes only after a successful save. After a failure it stays open with the error
    // and the drafts, so the user can try again.
    if (await attempt(() => onSave(patch))) onClose();
  };
  return (
    <FormSheet
      visible
      title={t(isConnectors ? 'botCapabilities.connectors' : 'botCapabilities.knowledge')}
      onClose={onClose}
      onSave={() => void save()}
      busy={busy}
      error={error}
    >
      <FormField label={t('botCapabilities.search')} value={search} onChange={setSearch} />
      {isConnectors ? (
        <Connectors bot={bot} search={search} selectedIds={connectorIds} onChange={setConnectorIds} />
      ) : (
        <Projects search={search} selectedId={projectId} onChange={setProjectId} />
      )}
    </FormSheet>
  );
}

type ConnectorsProps = {
  /**
   * The saved state: it supplies names for chosen connectors that are missing from the list, and
   * the ids to return to when "all" is switched off.
   */
  bot: Bot;
  search: string;
  /** Null: the assistant may use all connectors. */
  selectedIds: readonly string[] | null;
  onChange: (chosen: readonly string[] | null) => void;
};

/**
 * Missing connectors get checked rows of their own above the search results, unaffected by the
 * search text; without them their ids would be saved again unseen. Switching "all" on drops the
 * drafted ids. Switching it off brings back the saved ids of `bot`, not the ones ticked a moment
 * ago.
 */
function Connectors({ bot, search, selectedIds, onChange }: ConnectorsProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const list = useQuery(connectorListQuery(session.getUserId() ?? ''));
  // A connector that exists but isn't connected is left out here, so a chosen one of that kind
  // also ends up in `missingIds`.
  const connected = (list.data?.platforms ?? []).filter((connector) => connector.connected);
  // Chosen connectors that no longer exist; unknown until the list has loaded.
  const missingIds = list.data
    ? (selectedIds ?? []).filter((id) => !connected.some((one) => one.id === id))
    : [];
  // Builds a new array each time: from ['a', 'b'], adding 'c' gives ['a', 'b', 'c'] and removing
  // 'a' gives ['b']. Removing the last id gives an empty array, not null, so it doesn't switch to
  // "all".
  const toggle = (id: string, isChosen: boolean) =>
    onChange(isChosen ? [...(selectedIds ?? []), id] : (selectedIds ?? []).filter((one) => one !== id));
  const allLabel = t('botCapabilities.allInstalled');
  return (
    <>
      <View style={styles.all}>
        <Text style={[styles.allText, { color: colors.text }]}>{allLabel}</Text>
        <AppSwitch
          accessibilityLabel={allLabel}
          value={selectedIds === null}
          onValueChange={(isAll) => onChange(isAll ? null : (bot.connector_ids ?? []))}
        />
      </View>
      <ListState list={list} />
      {selectedIds && (
        <>
          {missingIds.map((id) => (
            <CheckLine
              key={id}
              checked
              label={bot.connectors?.find((one) => one.id === id)?.name || t('common.deleted')}
              onChange={() => toggle(id, false)}
            />
          ))}
          {connected
            .map((connector) => ({ id: connector.id, name: connectorName(connector, i18n.language) }))
            .filter(({ name }) => foldText(name).includes(foldText(search)))
            .map(({ id, name }) => (
              <CheckLine
                key={id}
                checked={selectedIds.includes(id)}
                label={name}
                onChange={(isChosen) => toggle(id, isChosen)}
              />
            ))}
        </>
      )}
    </>
  );
}

type ProjectsProps = { search: string; selectedId: string | null; onChange: (chosen: string | null) => void };

/**
 * The "none" row doesn't depend on the query, so a project can be cleared even while the list is
 * loading or has failed.
 */
function Projects({ search, selectedId, onChange }: ProjectsProps) {
  const { t } = useTranslation();
  const list = useQuery(projectsQuery);
  // The name and the search text both go through `foldText`, so that they are compared in the same
  // form.
  const matches = (list.data?.projects ?? []).filter(({ name }) => foldText(name).includes(foldText(search)));
  return (
    <>
      <ChoiceRow label={t('common.none')} selected={selectedId === null} onPress={() => onChange(null)} />
      <ListState list={list} />
      {matches.map(({ id, name }) => (
        <ChoiceRow key={id} label={name ?? ''} selected={selectedId === id} onPress={() => onChange(id)} />
      ))}
    </>
  );
}

type ListStateProps = {
  list: Pick<UseQueryResult, 'data' | 'isLoading' | 'isPending' | 'isError' | 'isPaused' | 'refetch'>;
};

/**
 * Data takes precedence over an error: when a refetch fails after a first success, the list stays
 * on screen without a failure message.
 */
const ListState = ({ list }: ListStateProps) =>
  list.data ? null : (
    <PickerState loading={list.isLoading} error={hasLoadFailed(list)} onRetry={() => list.refetch()} />
  );

const styles = StyleSheet.create({
  all: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  allText: { flex: 1, fontSize: 16, lineHeight: 22 },
});
