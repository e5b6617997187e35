import type { PreviewAction } from '@/files/viewerItem';

export type BarActions = {
  save: PreviewAction | null;
  /** If null, the share button opens the menu. */
  share: PreviewAction | null;
  menu: readonly PreviewAction[];
  openElsewhere: PreviewAction | null;
};

/**
 * Divides a file's actions among the buttons of the top bar. A caller's action that opens another app is recognised
 * by its label, `openOther`.
 */
export function barActions(
  actions: readonly PreviewAction[],
  isLibraryFile: boolean,
  openOther: string,
): BarActions {
  const withId = (wanted: PreviewAction['id']) => actions.find(({ id }) => id === wanted);
  const save = withId('save') ?? null;
  const openElsewhere =
    withId('open') ??
    (isLibraryFile ? withId('share') : undefined) ??
    actions.find(({ id, label }) => !id && label === openOther) ??
    null;
  // The viewer's own actions have an id and come first.
  const remaining = [...actions.filter(({ id }) => id), ...actions.filter(({ id }) => !id)].filter(
    (action) => action !== save && !(isLibraryFile && action === openElsewhere),
  );
  const onlyAction = remaining.length === 1 ? remaining[0] : undefined;
  const share = (isLibraryFile ? openElsewhere : null) ?? onlyAction ?? null;
  return { save, share, menu: remaining.filter((action) => action !== share), openElsewhere };
}
