/*
 * Carries out the actions of the files tab: sharing documents, deleting works, pinning apps and
 * adding an app by its link. Two separate attempts hold the failures, `link` for the link field
 * and `work` for the other actions, and `inlineError` shows the link's failure first. The
 * selection and the notice of an added app belong to the tab, which passes in `exitSel` and
 * `showAdded`. After pinning or adding, the matching query is invalidated so that the list loads
 * again.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { cacheVersion } from '@/files/cacheVersion';
import { shareLibraryFile } from '@/files/saving/shareStoredFile';
import { readFailure } from '@/lib/failure';
import { keyboard } from '@/platform/screen/keyboard';
import { openShareViewerLink } from '@/render/links/openShareViewer';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/toast/ToastProvider';
import type { LibraryDoc, MyApp, WorkTarget } from '@/work/works-list/workRecords';
import { deleteWorks } from './deleteWorks';
import type { FilesTab } from './useFilesTab';
import { useWorksCopy } from './worksCopy';

/** What users do to works in the files tab, and the sentence that tells what went wrong. */
export function useWorkChanges(userId: string, { exitSel, showAdded }: FilesTab) {
  const copy = useWorksCopy();
  const client = useQueryClient();
  const toast = useToast();
  const [linkText, setLinkText] = useState('');
  // Only the server's answer tells why a link was refused. 400 and 404 count as an invalid link,
  // 403 as an unavailable one, and other failures get the general sentence.
  const link = useAttempt((failure) => {
    const { status } = readFailure(failure);
    if (status === 400 || status === 404) return copy.invalidLink;
    return status === 403 ? copy.unavailableLink : copy.opFail;
  });
  const work = useAttempt(() => copy.opFail);

  // A ref, because `shareDocs` runs on across awaits and has to see the present value, not the one
  // from the render that started it. The effect sets it to true again since React may run cleanup
  // and effect twice on the same component.
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const shareDocs = (docs: readonly LibraryDoc[]) =>
    work.attempt(async () => {
      // One document at a time. A failure ends the loop, and the selection then stays because
      // `exitSel` comes last.
      for (const doc of docs) {
        // Whoever has left or signed out since wants no more of them.
        if (!isOpen.current || session.getUserId() !== userId) return;
        const { file_id: fileId, name, mime_type: mime } = doc;
        await shareLibraryFile({ fileId, name: name ?? '', mime, cacheVersion: cacheVersion(doc) });
      }
      exitSel();
    });

  return {
    inlineError: link.error ?? work.error,
    linkText,
    setLinkText,
    busy: link.busy,
    shareDocs,

    async doDelete(targets: readonly WorkTarget[]) {
      // Unlike sharing, deletion leaves the selection at once. `deleteWorks` runs outside
      // `work.attempt`, so the old error is cleared by hand, and a single refused work is enough
      // to set a new one.
      exitSel();
      work.setError(null);
      const refused = await deleteWorks(client, targets, userId);
      if (refused.length) work.setError(copy.opFail);
    },

    setPinned: ({ id }: MyApp, pinned: boolean) =>
      work.attempt(async () => {
        await api.setAppPinned(id, pinned);
        await client.invalidateQueries({ queryKey: ['my-apps'] });
      }),

    addSharedApp() {
      const address = linkText.trim();
      if (!address) return;
      // A link that the share viewer opens needs no request. Other text is sent to the server, and
      // the field is emptied only after that succeeds, so a refused link can be corrected.
      if (openShareViewerLink(address)) {
        link.setError(null);
        setLinkText('');
        keyboard.dismiss();
        return;
      }
      void link.attempt(async () => {
        const { owned } = await api.saveSharedApp(address);
        setLinkText('');
        showAdded(owned === true);
        // Owners already have the app among their own, so `owned` decides which list is stale and
        // which toast appears.
        await client.invalidateQueries({ queryKey: [owned ? 'my-apps' : 'app-saves'] });
        if (owned) toast.info(copy.alreadyOwned);
        else toast.success(copy.added);
      });
    },
  };
}

export type WorkChanges = ReturnType<typeof useWorkChanges>;
