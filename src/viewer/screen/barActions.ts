import type { PreviewAction } from '@/files/viewerItem';

export type BarActions = {
  save: PreviewAction | null;
  /** If null, the share button opens the menu. */
  share: PreviewAction | null;
  menu: readonly PreviewAction[];
  open: PreviewAction | null;
};

export function barActions(
  actions: readonly PreviewAction[],
  isLibraryFile: boolean,
  openOther: string,
): BarActions {
  const withId = (wanted: PreviewAction['id']) => actions.find(({ id }) => id === wanted);
  const save = withId('save') ?? null;
  const open =
    withId('open') ??
    (isLibraryFile ? withId('share') : undefined) ??
    actions.find(({ id, label }) => !id && label === openOther) ??
    null;
  const others = [...actions.filter(({ id }) => id), ...actions.filter(({ id }) => !id)].filter(
    (action) => action !== save && !(isLibraryFile && action === open),
  );
  const only = others.length === 1 ? others[0] : undefined;
  const share = (isLibraryFile ? open : null) ?? only ?? null;
  return { save, share, menu: others.filter((action) => action !== share), open };
}
