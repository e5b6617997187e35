/*
 * Runs saving and sharing of the share image, one action at a time, and gives the component what
 * it needs to draw the picture. Each action gets a token that stays current until the action ends,
 * the dialog is hidden, the messages change or the component unmounts. Results and errors of an
 * action that is no longer current are dropped silently.
 */
import { useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { session } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { captureImage, type ShareImageAction, saveImage, shareImage } from './shareImageActions';
import type { ShareImageItem } from './shareItems';
import { ShareLoadRegistry } from './shareLoadRegistry';

type ShareImageOptions = {
  visible: boolean;
  messages: readonly ShareImageItem[];
  brand: string;
  onSaved?: () => void;
  onError?: () => void;
};

export function useShareImage({ visible, messages, brand, onSaved, onError }: ShareImageOptions) {
  const { t } = useTranslation();
  const toast = useToast();
  const picture = useRef<View>(null);
  /** True while the picture is drawn at half its size, because it was too large to be captured. */
  const [isHalved, setHalved] = useState(false);
  const [loadingParts] = useState(() => new ShareLoadRegistry());

  // A ref besides `busy`, because it changes at once: a second tap before the next render already
  // finds it set.
  const currentAction = useRef<symbol | null>(null);
  const [busy, setBusy] = useState<'save' | 'share' | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was begun for other messages is given up
  useEffect(
    () => () => {
      currentAction.current = null;
      setBusy(null);
    },
    [visible, messages],
  );

  const run = async (kind: 'save' | 'share', work: (action: ShareImageAction) => Promise<void>) => {
    if (currentAction.current || !visible) return;
    const token = Symbol(kind);
    const ownerId = session.getUserId();
    // Read again after each wait, so an action also stops counting when another user has signed in
    // meanwhile.
    const isCurrent = () => currentAction.current === token && session.getUserId() === ownerId;
    currentAction.current = token;
    setBusy(kind);
    try {
      const capture = () => captureImage({ view: () => picture.current, loads: loadingParts, setHalved });
      await work({ brand, capture, isCurrent });
    } catch {
      if (!isCurrent()) return;
      toast.show(t('chat.shareFailed'), 'error');
      onError?.();
    } finally {
      // Compares only the token: a newer action keeps its own state, and `busy` is still cleared
      // if just the user has changed.
      if (currentAction.current === token) {
        currentAction.current = null;
        setBusy(null);
      }
    }
  };

  return {
    picture,
    isHalved,
    loadingParts,
    busy,
    save: () =>
      run('save', async (action) => {
        if (!(await saveImage(action)) || !action.isCurrent()) return;
        toast.success(t('chat.savedToPhotos'));
        onSaved?.();
      }),
    share: () => run('share', shareImage),
  };
}
