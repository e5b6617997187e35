/*
 * Shows the memory of an account or of one project, and lets the user open, change or reset it.
 * `useMemory` supplies the loaded data, the change in progress and the functions that make
 * changes; `MemoryContent` adds which entry is open and which question is being asked. The topics
 * are the rows of one list, with switches, failures and entries about the user in its header and,
 * for an account, the instructions in its footer. Children report presses through callbacks, and
 * turning memory off, forgetting sensitive topics and resetting go through a question first.
 */
import { useLocalSearchParams } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { hasLoadFailed } from '@/lib/queryStatus';
import { Touchable } from '@/ui/controls/Touchable';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { AboveKeyboard } from '@/ui/sheets/KeyboardModal';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { EntrySheet } from './EntrySheet';
import { InstructionsCard } from './InstructionsCard';
import { MemoryEntryRow } from './MemoryEntryRow';
import { AccountSwitches, ProjectSwitches } from './MemorySwitches';
import { aboutYou, type MemoryState, memoryCount, memoryLines, topicsOf } from './memoryRecords';
import { type OpenMemory, useMemory } from './useMemory';

/**
 * The key joins user and project, so a change of either mounts the content anew. An open entry or
 * question therefore can't carry over to another memory.
 */
export function MemoryScreen() {
  const { project } = useLocalSearchParams();
  // A parameter that is given twice arrives as an array. It then counts as absent, and the
  // account's memory is shown.
  const projectId = typeof project === 'string' ? project : '';
  return (
    <SignedInPage>
      {({ id }) => <MemoryContent key={`${id} ${projectId}`} ownerId={id} projectId={projectId} />}
    </SignedInPage>
  );
}

type MemoryContentProps = {
  ownerId: string;
  /** Empty for the account's own memory. */
  projectId: string;
};

/**
 * The state below belongs to one owner and one project, so a caller that changes either must also
 * change the key.
 */
export function MemoryContent({ ownerId, projectId }: MemoryContentProps) {
  const { t } = useTranslation();
  const memory = useMemory(ownerId, projectId);
  const { query, running } = memory;
  // An empty string means that no entry is open. Topics and entries about the user share this
  // state, so opening one replaces the other.
  const [openId, setOpenId] = useState('');
  // One value for the three questions, so that two can't be open at once.
  const [question, setQuestion] = useState<'turn-off' | 'sensitive' | 'reset' | null>(null);
  const closeQuestion = () => setQuestion(null);
  /** Closes only this entry: the user may have opened another one while this one was being deleted. */
  const closeEntry = () => setOpenId((now) => (now === openId ? '' : now));
  // While a change is running, the controls that would start another one are disabled.
  const busy = running !== null;
  const topics = query.data ? topicsOf(query.data) : [];
  // React Query keeps the earlier data when a reload fails, so the switches can be on screen
  // together with an error. They are then disabled, as their values may be out of date.
  const areSwitchesDisabled = busy || query.isError;
  /** True after the first attempt, even a failed one, because failed queries go on retrying. */
  const hasTriedToLoad = query.isFetched || query.isPaused;
  // Only a project can be reported as not found, and that message offers no retry. A 404 for the
  // account's memory is shown like other failures.
  const isGone = projectId !== '' && readFailure(query.error).status === 404;

  // Stays the same function on every render, so that typing doesn't render the instructions again.
  const latestMemory = useRef(memory);
  // Updated on each render, so that the fixed callback below reaches the newest `saveInstructions`
  // and not the one from the first render.
  latestMemory.current = memory;
  const saveInstructions: OpenMemory['saveInstructions'] = useCallback(
    (...parameters) => latestMemory.current.saveInstructions(...parameters),
    [],
  );

  // An open entry is closed only if the reset succeeded; after a failure it stays open. `pause` is
  // true when the reset is chosen in the question about turning memory off, and false in the
  // question about resetting alone.
  const reset = async (options: { pause: boolean }) => {
    if (await memory.reset(options)) setOpenId('');
  };

  // Header and footer are passed as elements, not as inline components: a new component function
  // on each render would remount them, and the instructions field would lose its focus. Taps are
  // "handled" so that a button works at the first touch while the keyboard is open. The reset
  // question looks at `scopeProjectId`, not `projectId`, because a project's page can show the
  // memory it shares with the account.
  return (
    <SettingsScreen title={t(projectId ? 'projects.memoryTitle' : 'memory.title')}>
      <AboveKeyboard>
        <FlatList
          data={topics}
          keyExtractor={({ id }) => id}
          renderItem={({ item, index }) => (
            <MemoryEntryRow
              entry={item}
              first={index === 0}
              last={index === topics.length - 1}
              onOpen={setOpenId}
            />
          )}
          contentContainerStyle={settingsLayout.body}
          keyboardShouldPersistTaps="handled"
          ListHeaderComponent={
            <>
              {(!projectId || query.data) && (
                <SettingsNote style={styles.subtitle}>{t(subtitleOf(memory, projectId))}</SettingsNote>
              )}
              {projectId ? (
                <ProjectSwitches memory={memory} disabled={areSwitchesDisabled} />
              ) : (
                <AccountSwitches
                  memory={memory}
                  disabled={areSwitchesDisabled}
                  onTurnOff={() => setQuestion('turn-off')}
                  onForgetSensitive={() => setQuestion('sensitive')}
                />
              )}
              {hasLoadFailed(query) && (
                <View style={settingsLayout.inset}>
                  {isGone ? (
                    <SettingsFeedback error={t('errors.notFound')} />
                  ) : (
                    <QueryFeedback query={query} />
                  )}
                </View>
              )}
              {query.data && (
                <AboutYouSection
                  memory={query.data}
                  isProject={projectId !== ''}
                  failed={query.isError}
                  busy={busy}
                  onOpen={setOpenId}
                  onReset={() => setQuestion('reset')}
                />
              )}
            </>
          }
          ListFooterComponent={
            projectId ? null : (
              <InstructionsCard
                ownerId={ownerId}
                isPageFetched={hasTriedToLoad}
                hasPageFailed={hasTriedToLoad && !query.data}
                busy={busy}
                saving={running === 'instructions'}
                onSave={saveInstructions}
              />
            )
          }
        />
      </AboveKeyboard>
      <EntrySheet memory={memory} id={openId} onClose={closeEntry} />
      <ConfirmSheet
        visible={question === 'turn-off'}
        title={t('memory.offTitle')}
        message={t('memory.offBody')}
        onClose={closeQuestion}
        stack
        actions={[
          {
            label: t('memory.pause'),
            primary: true,
            disabled: busy,
            // The question goes away at once, without waiting for the server. Until the change is
            // done, `running` keeps the controls disabled.
            onPress: () => {
              closeQuestion();
              void memory.setEnabled(false);
            },
          },
          {
            label: t('memory.reset'),
            destructive: true,
            disabled: busy,
            onPress: () => {
              closeQuestion();
              void reset({ pause: true });
            },
          },
          { label: t('common.cancel'), onPress: closeQuestion },
        ]}
      />
      <ConfirmSheet
        visible={question === 'sensitive'}
        title={t('memory.sensitiveDeleteTitle')}
        message={t('memory.sensitiveDeleteBody')}
        confirmLabel={t('memory.delete')}
        onConfirm={() => void memory.setSensitive(false)}
        onClose={closeQuestion}
      />
      <ConfirmSheet
        visible={question === 'reset'}
        title={t('memory.resetTitle')}
        message={t(memory.scopeProjectId ? 'memory.resetProjectBody' : 'memory.resetBody', {
          what: t('memory.count', { count: query.data ? memoryCount(query.data) : 0 }),
        })}
        confirmLabel={t('memory.reset')}
        onConfirm={() => void reset({ pause: false })}
        onClose={closeQuestion}
      />
    </SettingsScreen>
  );
}

/**
 * A project's page has two subtitles: one if the memory is scoped to the project, and one if
 * `scopeProjectId` is empty and the memory is shared.
 */
function subtitleOf({ scopeProjectId }: OpenMemory, projectId: string) {
  if (!projectId) return 'memory.subtitle';
  return scopeProjectId ? 'projects.memoryHint' : 'memory.projectSharedHint';
}

type AboutYouSectionProps = {
  memory: MemoryState;
  isProject: boolean;
  /**
   * True if the last load failed although older data is still shown.
   */
  failed: boolean;
  busy: boolean;
  onOpen: (id: string) => void;
  onReset: () => void;
};

/**
 * An account's page lists the entries about the user even when they are empty, so that they can be
 * opened and filled in. A project's page lists them only if at least one has text, and then lists
 * all of them. Without anything to reset, an empty view with the button's style takes its place,
 * so the heading keeps its height. The note about missing topics is left out after a failed load,
 * when an empty list proves nothing.
 */
function AboutYouSection({ memory, isProject, failed, busy, onOpen, onReset }: AboutYouSectionProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const you = aboutYou(memory);
  // Counts lines rather than entries, because an entry can exist without any text.
  const knowsYou = you.some((entry) => memoryLines(entry).length > 0);
  return (
    <>
      {(!isProject || knowsYou) && (
        <>
          <SettingsLabel>{t('memory.you')}</SettingsLabel>
          {you.map((entry, index) => (
            <MemoryEntryRow
              key={entry.id}
              entry={entry}
              first={index === 0}
              last={index === you.length - 1}
              onOpen={onOpen}
            />
          ))}
        </>
      )}
      <SettingsLabel
        trailing={
          memoryCount(memory) > 0 ? (
            <Touchable
              accessibilityState={{ disabled: busy }}
              disabled={busy}
              onPress={onReset}
              style={styles.reset}
            >
              <Text style={[styles.resetLabel, { color: colors.textDim }]}>{t('memory.reset')}</Text>
            </Touchable>
          ) : (
            <View style={styles.reset} />
          )
        }
      >
        {t('memory.topics')}
      </SettingsLabel>
      {topicsOf(memory).length === 0 && !failed && (
        <SettingsGroup>
          <EmptyNote title={t('memory.empty')} text={t('memory.emptyBody')} />
        </SettingsGroup>
      )}
    </>
  );
}

/**
 * The reset button is 44 high to touch, but its margins take back 13 above and below, so it adds
 * only 44 − 26 = 18 to the layout.
 */
const styles = StyleSheet.create({
  subtitle: { marginTop: 0, marginBottom: 16 },
  reset: { minHeight: 44, marginVertical: -13, justifyContent: 'center' },
  resetLabel: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
