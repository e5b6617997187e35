/*
 * Carries out changes to a user's avatars and reports the results as toasts. Changes are followed
 * by a refresh, and the new list comes back through `list`, where an effect looks for avatars and
 * backgrounds that have become ready. Upload and restage also pass the server's answer to the same
 * news tracker, which keeps an avatar from being announced twice. Failures take two routes:
 * `restage` and `rename` reject, so the caller must show the error, while the other changes show
 * it themselves.
 */
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { addedItems, createSendOrFind, ignoreGone } from '@/api/request/lostAnswers';
import type { PickedFile } from '@/files/pickedFile';
import { getUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useToast } from '@/ui/notices/useToast';
import { wasDeclined } from '../cloning/cloneRequest';
import { voiceCallLang } from '../voiceLanguage';
import { voiceCallErrorText } from '../voices/voiceErrorText';
import { type AvatarNews, createAvatarNews } from './avatarNews';
import { isPhoto, isReady } from './avatarRules';
import { saveVideoAvatar } from './chosenAvatar';
import { patchPhotoAvatar, refreshVideoAvatars, type VideoAvatar, type VideoAvatars } from './videoAvatars';
import { VIDEO_COPY } from './videoCopy';

const language = () => voiceCallLang(getUiLanguage());

/**
 * Making an avatar costs credits. After a lost response, this looks for the avatar on the server before
 * sending the photo again.
 */
const sendOnce = createSendOrFind<{ avatar: VideoAvatar }>();

export function useAvatarChanges(userId: string, list: VideoAvatars | undefined) {
  const copy = useCopy(VIDEO_COPY);
  const toast = useToast();
  // The tracker must live as long as the component, because a new one would forget what was being
  // made.
  const [news] = useState(createAvatarNews);
  // A count rather than a flag, because several uploads can run at the same time.
  const [uploadCount, setUploadCount] = useState(0);

  const errorText = (failure: unknown) => voiceCallErrorText(failure, copy.saveFailed);
  // A notice replaces the usual success text and is shown as an error, although the avatar is
  // ready.
  const showNews = (item: AvatarNews | null) => {
    if (item?.notice) toast.show(item.notice, 'error');
    else if (item) toast.show(item.about === 'avatar' ? copy.ready : copy.backgroundReady);
  };
  // The ref gives the effect the newest texts and toast without making it run again whenever they
  // change.
  const latestShowNews = useRef(showNews);
  latestShowNews.current = showNews;
  // Photos that are ready in the first list cause no toast, since the tracker has not seen them
  // being made.
  useEffect(() => {
    for (const photo of list?.photos ?? []) latestShowNews.current(news.checkAvatar(photo));
  }, [list, news]);

  // Resolves to false instead of rejecting, so callers need no catch. The refresh also runs after
  // a failure, because the server may have made the change although its answer was lost.
  async function saveAndRefresh(work: () => Promise<unknown>): Promise<boolean> {
    try {
      await work();
      return true;
    } catch (failure) {
      if (!wasDeclined(failure)) toast.show(errorText(failure), 'error');
      return false;
    } finally {
      void refreshVideoAvatars(userId);
    }
  }

  return {
    errorText,
    uploadCount,

    choose(avatar: VideoAvatar) {
      // Presets pass whatever their status is; photos must be ready.
      if (avatar.id === list?.selected || (isPhoto(avatar) && !isReady(avatar))) return;
      saveVideoAvatar(userId, avatar.id).catch((failure) => toast.show(errorText(failure), 'error'));
    },
    async upload({ uri, mime, name }: PickedFile, scene: string) {
      // Taken before sending, so that the search after a lost answer can tell which photo is new.
      const photosBefore = list?.photos;
      setUploadCount((count) => count + 1);
      const isDone = await saveAndRefresh(async () => {
        const { avatar } = await sendOnce(
          uri,
          () => api.createVideoAvatar(uri, { lang: language(), mime, fileName: name, scene }),
          async () => {
            // Gives undefined if no photo was added, and otherwise wraps the photo in the same
            // shape as the answer to an upload.
            const [newAvatar] = addedItems(photosBefore, (await api.videoAvatars(language())).photos);
            return newAvatar && { avatar: newAvatar };
          },
        );
        if (avatar) showNews(news.checkNewAvatar(avatar));
      });
      // Reached after a failed upload too, because `saveAndRefresh` catches the failure. Otherwise
      // the placeholder would stay in the grid.
      setUploadCount((count) => count - 1);
      return isDone;
    },
    /** An empty scene restores the photo's own background. */
    async restage({ id }: VideoAvatar, scene: string) {
      try {
        const { avatar } = await api.restageVideoAvatar(id, scene, language());
        if (!avatar) return;
        // Remembers that a background is being made: it is announced once it is ready.
        news.checkAvatar(avatar);
        patchPhotoAvatar(userId, avatar);
      } finally {
        void refreshVideoAvatars(userId);
      }
    },
    saveVoice: ({ id }: VideoAvatar, voice: string) =>
      saveAndRefresh(() => api.setVideoAvatarVoice(id, voice)),
    // A failure skips the refresh and reaches the caller, so the prompt can stay open with the
    // error.
    async rename({ id }: VideoAvatar, name: string) {
      await api.renameVideoAvatar(id, name, language());
      void refreshVideoAvatars(userId);
    },
    remove: ({ id }: VideoAvatar) => saveAndRefresh(() => api.deleteVideoAvatar(id).catch(ignoreGone)),
  };
}

export type AvatarChanges = ReturnType<typeof useAvatarChanges>;
