import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { User } from '@/api/session/session';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { pickAvatarImage } from '@/composer/attachments/pickers';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { AvatarError, imageToAvatarDataUrl } from '@/composer/pictures/avatarImage';
import type { PickedFile } from '@/files/pickedFile';
import { useTranslation } from '@/i18n/translation';
import { useAuth } from '../AuthProvider';
import { useIsPageCurrent } from '../useIsPageCurrent';
import { isEdited, isValidName, type ProfileEdits, startName } from './profileEdits';
import { profileErrorMessage } from './profileErrors';

/**
 * Identifies this photo picker: if Android ends the app while the picker is open, the photo still arrives
 * here after the restart.
 */
const AVATAR_PICKER = 'avatar';

/** Stored for a removed picture, because an empty text isn't stored. */
const NO_PICTURE = 'none';

type Busy = 'photo' | 'save' | null;
type Problem = { text: string; canFixInSettings?: boolean };

type Options = {
  /** The first profile, right after signing up. */
  setup: boolean;
  onSaved: () => void;
};

export function useProfileEdits(user: User, { setup, onSaved }: Options) {
  const { t } = useTranslation();
  const { applyProfile, setupProfile } = useAuth();
  const [saved, setSaved] = useState(user);
  const [typedName, storeName] = useKeptText('profile-name');
  const [storedPicture, storePicture] = useKeptText('profile-picture');
  const picture = storedPicture === NO_PICTURE ? '' : (storedPicture ?? undefined);
  const setPicture = (next: ProfileEdits['picture']) =>
    storePicture(next === '' ? NO_PICTURE : (next ?? null));
  const savedName = startName(saved, setup);
  const edits: ProfileEdits = { name: typedName ?? savedName, picture };
  const [busy, setBusy] = useState<Busy>(null);
  const [problem, setProblem] = useState<Problem | null>(null);
  const [reloadFailed, setReloadFailed] = useState(false);
  const [reloads, setReloads] = useState(0);

  const isWorking = useRef(false);
  /** Incremented with each edit, so that a refetch begun before an edit can be ignored. */
  const generation = useRef(0);
  const dirty = setup || isEdited(saved, edits);
  const isDirty = useRef(dirty);
  isDirty.current = dirty;

  const ownerId = user.id;
  const isCurrent = useIsPageCurrent(ownerId);

  const edit = (change: () => void) => {
    if (isWorking.current) return;
    generation.current += 1;
    change();
    setProblem(null);
  };
  const forgetEdits = () => {
    storeName(null);
    setPicture(undefined);
  };

  const runTask = async (kind: 'photo' | 'save', task: () => Promise<void>, fallback: string) => {
    if (isWorking.current || !isCurrent()) return;
    isWorking.current = true;
    generation.current += 1;
    setBusy(kind);
    setProblem(null);
    try {
      await task();
    } catch (failure) {
      const inSettings = failure instanceof AvatarError && failure.code === 'AVATAR_PERMISSION_DENIED';
      setProblem({ text: profileErrorMessage(failure, t, fallback), canFixInSettings: inSettings });
    } finally {
      isWorking.current = false;
      setBusy(null);
    }
  };

  const showPhoto = (choose: () => Promise<PickedFile | null>) =>
    runTask(
      'photo',
      async () => {
        const photo = await choose();
        if (photo) setPicture(await imageToAvatarDataUrl(photo));
      },
      t('profile.invalidImage'),
    );
  useLostPick(AVATAR_PICKER, ([photo = null]) => showPhoto(async () => photo));

  const save = async () => {
    if (!dirty || isWorking.current) return;
    const name = edits.name.trim();
    if (!isValidName(name)) {
      setProblem({ text: t('profile.nameInvalid') });
      return;
    }
    const renamed = setup || name !== (saved.name ?? '').trim();
    await runTask(
      'save',
      async () => {
        const profile = await setupProfile(ownerId, renamed ? name : undefined, edits.picture);
        if (!isCurrent()) return;
        setSaved(profile);
        forgetEdits();
        setReloadFailed(false);
        onSaved();
      },
      t('common.saveFailed'),
    );
  };

  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: `reloads` triggers another fetch
    useCallback(() => {
      if (setup) return;
      const abortController = new AbortController();
      const { signal } = abortController;
      const startedAt = generation.current;
      const mayApply = () =>
        !signal.aborted &&
        isCurrent() &&
        !isDirty.current &&
        !isWorking.current &&
        generation.current === startedAt;

      const reload = async () => {
        const profile = await api.getProfile({ ownerId, signal });
        if (mayApply() && (await applyProfile(ownerId, profile)) && mayApply()) setSaved(profile);
      };
      setReloadFailed(false);
      reload().catch(() => {
        if (!signal.aborted && isCurrent()) setReloadFailed(true);
      });
      return () => abortController.abort();
    }, [setup, ownerId, reloads, applyProfile, isCurrent]),
  );

  return {
    saved,
    edits,
    isUntouched: typedName === null && picture === undefined,
    dirty,
    busy,
    problem,
    reloadFailed,
    setName: (name: string) => edit(() => storeName(name === savedName ? null : name)),
    removePhoto: () => edit(() => setPicture(saved.avatar ? '' : undefined)),
    undoPhoto: () => edit(() => setPicture(undefined)),
    forgetEdits,
    pickPhoto: () => showPhoto(() => pickFor(AVATAR_PICKER, pickAvatarImage)),
    save,
    reload: () => setReloads((count) => count + 1),
    showProblem: (text: string) => setProblem({ text }),
  };
}
