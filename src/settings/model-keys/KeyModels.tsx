/*
 * Lets the user tick the models of a saved key, add one by typing its id, and delete the key.
 * `useKeyChanges` creates a single `ModelChoice` that holds the ticks and sends them; `ModelList`
 * reads it and toggles it, and deletion goes through it too, so saving and deleting know of each
 * other. The server's answers go into the cache, come back as `modelKey.models` and are handed to
 * the choice by an effect. Answers that arrive after another account has signed in are not stored.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { api } from '@/api/api';
import { ignoreGone } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { type ModelKeysCopy, modelKeysError } from '@/conversations/model-keys/modelKeysCopy';
import {
  availableModelsKey,
  forgetModelKey,
  type ModelKey,
  modelKeysQueryKey,
  storeModelKey,
} from '@/conversations/model-keys/useModelKeys';
import { useTranslation } from '@/i18n/translation';
import { ListPageSearchField } from '@/ui/header/SearchField';
import { useToast } from '@/ui/notices/useToast';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { CheckRow } from './CheckRow';
import { createModelChoice, type ModelChoice } from './keyModelChoice';
import { findModels, keyModelRows, modelIds } from './keyModelRows';

/**
 * Five minutes. Within this time, opening the page again shows the cached models without a new
 * request.
 */
const FRESH_MS = 300_000;

type KeyModelsProps = { ownerId: string; modelKey: ModelKey; copy: ModelKeysCopy; onLeave: () => void };

export function KeyModels({ ownerId, modelKey, copy, onLeave }: KeyModelsProps) {
  const { t } = useTranslation();
  const { choice, remove, removing } = useKeyChanges(ownerId, modelKey, onLeave);
  const [asking, setAsking] = useState(false);
  return (
    <>
      <SettingsNote style={styles.hint}>{copy.pickHint}</SettingsNote>
      <ModelList ownerId={ownerId} modelKey={modelKey} copy={copy} choice={choice} />
      <SettingsGroup style={styles.remove}>
        <SettingsRow
          label={copy.remove}
          danger
          busy={removing}
          disabled={removing}
          onPress={() => setAsking(true)}
          last
        />
      </SettingsGroup>
      <ConfirmSheet
        visible={asking}
        title={copy.deleteConfirm}
        message={copy.deleteMessage}
        confirmLabel={t('common.delete')}
        onConfirm={() => void remove()}
        onClose={() => setAsking(false)}
      />
    </>
  );
}

/** The choice lives outside the component, so that the last tick is still sent after the page is closed. */
function useKeyChanges(ownerId: string, { id, models }: ModelKey, onLeave: () => void) {
  const { t, i18n } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const isPageCurrent = useIsPageCurrent(ownerId);
  const isOwnerSignedIn = () => session.getUserId() === ownerId;
  const reloadKeys = () => void client.invalidateQueries({ queryKey: modelKeysQueryKey(ownerId) });

  const showFailure = (failure: unknown) => {
    if (isPageCurrent()) toast.show(modelKeysError(failure, i18n.language, t('errors.generic')), 'error');
  };
  // `choice` is created once and would keep the first render's `showFailure`, with its language
  // and page. The ref leads it to the latest one.
  const latestShowFailure = useRef(showFailure);
  latestShowFailure.current = showFailure;

  // The initializer runs when the component mounts, so later renders keep the same choice and its
  // ticks. `save` uses `newChoice`, so it must not be called before `createModelChoice` has
  // returned.
  const [choice] = useState(() => {
    const newChoice: ModelChoice = createModelChoice(modelIds(models), {
      async save(wanted) {
        const { item } = await api.updateModelKey(id, wanted, { ownerId });
        if (!isOwnerSignedIn()) return false;
        // The server has accepted the models, but storing the item now could put a key back into
        // the cache that is about to be removed.
        if (newChoice.isDeleting()) return true;
        // Without an item in the answer there is nothing to store, so the list of keys is loaded
        // again.
        if (item) await storeModelKey(client, ownerId, item);
        else reloadKeys();
        return true;
      },
      onFailure: (failure) => latestShowFailure.current(failure),
    });
    return newChoice;
  });
  // Passes on the models whenever the cached key changes, be it through a save here or a reload.
  // The choice decides what to do with ticks of its own.
  useEffect(() => choice.applySaved(modelIds(models)), [choice, models]);

  const [removing, setRemoving] = useState(false);
  const remove = async () => {
    setRemoving(true);
    // The callback never rejects: it resolves to true if the key is gone and to false after
    // showing the error. `ignoreGone` comes before `then`, so an error it absorbs counts as a
    // successful deletion.
    const isGone = await choice.deleteKey(() =>
      api
        .deleteModelKey(id, { ownerId })
        .catch(ignoreGone)
        .then(
          () => true,
          (failure) => {
            showFailure(failure);
            return false;
          },
        ),
    );
    if (isGone && isOwnerSignedIn()) {
      // The page is left first. If the key were forgotten before that, the page would still be
      // open for a key that the cache no longer has.
      if (isPageCurrent()) onLeave();
      await forgetModelKey(client, ownerId, id);
    } else reloadKeys();
    // Also reached after a failure, so that the row can be tapped again.
    setRemoving(false);
  };
  return { choice, remove, removing };
}

type ModelListProps = Pick<KeyModelsProps, 'ownerId' | 'modelKey' | 'copy'> & { choice: ModelChoice };

function ModelList({ ownerId, modelKey, copy, choice }: ModelListProps) {
  // Ids typed by the user, newest first. They live only as long as this list, while their ticks
  // are held by `choice`.
  const [added, setAdded] = useState<readonly string[]>([]);
  const [search, setSearch] = useState('');
  const ticked = choice.ticked.use();
  const topModels = choice.topModels.use();
  const { data, isError, isPending } = useQuery({
    queryKey: availableModelsKey(ownerId, modelKey.id),
    queryFn: ({ signal }) => api.getModelKeyAvailable(modelKey.id, { ownerId, signal }),
    staleTime: FRESH_MS,
    retry: false,
  });

  const available = data?.available;
  // The rows combine the choice's top models, the typed ids and the models the provider offers.
  // They are rebuilt only if one of these changes, not at each letter of the search.
  const rows = useMemo(
    () => keyModelRows(topModels, added, modelIds(available)),
    [topModels, added, available],
  );
  // `newModelId` is "" if the search offers nothing to add; otherwise a row for adding it comes
  // last.
  const { shown, hiddenCount, newModelId } = findModels(rows, search);
  // Lists the typed id, clears the search so that the whole list shows again, and toggles the id
  // in the choice, which also gets it saved.
  const add = useCallback(
    (id: string) => {
      setAdded((before) => [id, ...before]);
      setSearch('');
      choice.toggle(id);
    },
    [choice],
  );

  // Only the first load hides the list. After an error the rows from the choice and the typed ids
  // are still shown, with a note below them, and without retries that happens at the first
  // failure.
  if (isPending) return <SettingsFeedback loading />;
  return (
    <>
      <ListPageSearchField value={search} onChangeText={setSearch} placeholder={copy.search} />
      {(shown.length > 0 || newModelId !== '') && (
        <SettingsGroup style={styles.models}>
          {shown.map(({ id }, index) => (
            <CheckRow
              // biome-ignore lint/suspicious/noArrayIndexKey: rows are reused for the results of the next search
              key={index}
              id={id}
              ticked={ticked.includes(id)}
              last={newModelId === '' && index === shown.length - 1}
              onPress={choice.toggle}
            />
          ))}
          {newModelId !== '' && (
            <CheckRow
              id={newModelId}
              label={copy.addTyped(newModelId)}
              ticked={false}
              add
              last
              onPress={add}
            />
          )}
        </SettingsGroup>
      )}
      {hiddenCount > 0 && <SettingsNote>{copy.more(hiddenCount)}</SettingsNote>}
      {(isError || !!data?.error || !available?.length) && <SettingsNote>{copy.listFailed}</SettingsNote>}
    </>
  );
}

const styles = StyleSheet.create({
  hint: { marginTop: 0, marginBottom: 12 },
  models: { marginTop: 12 },
  remove: { marginTop: 22 },
});
