/*
 * Decides which avatar sheet is open and what its buttons do. A single state value holds the
 * sheet's name together with its data, so two sheets can't be open at once, and `renderSheet`
 * turns it into an element. Confirmed input goes to `changes`. A new avatar passes through the
 * photo menu, the picker, a size check and the scene prompt before it is uploaded; the photo and
 * the scene text are stored along the way, so that an interruption doesn't lose them.
 */
import { useState } from 'react';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { pickImageFromCamera, pickImagesFromLibrary } from '@/composer/attachments/pickers';
import { useKeptFile, useRestoredFile } from '@/composer/drafts/useKeptFile';
import { keepText, keptInPrompt } from '@/composer/drafts/useKeptText';
import type { PickedFile } from '@/files/pickedFile';
import { useCopy } from '@/i18n/useCopy';
import { useAttempt } from '@/ui/controls/useAttempt';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { VoicePickerSheet } from '../picker/VoicePickerSheet';
import type { VoiceCallVoices } from '../voices/voiceList';
import { isPhoto, isReady, statusText, voiceIdOf } from './avatarRules';
import type { AvatarChanges } from './useAvatarChanges';
import { AVATAR_MAX_BYTES, isGettingBackground, type VideoAvatar } from './videoAvatars';
import { VIDEO_COPY } from './videoCopy';

/**
 * Identifies this photo picker: if Android ends the app while the picker is open, the photo still arrives here
 * after the restart.
 */
const AVATAR_PHOTO_PICKER = 'video-avatar';

const LONGEST_NAME = 20;
const LONGEST_SCENE = 200;

/** The scene is the description of the background. Its text is stored until it is sent. */
const sceneDraftKey = (avatar?: VideoAvatar) => `avatar-scene:${avatar?.id ?? 'new'}`;

/**
 * `sheet` tells the variants apart, so each case in `renderSheet` can read just the data that
 * belongs to it.
 */
type OpenSheet =
  | { sheet: 'menu'; avatar: VideoAvatar; anchor: MenuAnchor | null }
  | { sheet: 'voice' | 'rename' | 'delete' | 'background'; avatar: VideoAvatar }
  | { sheet: 'photo'; anchor: MenuAnchor | null }
  | { sheet: 'scene'; photo: PickedFile; scene: string };

export function useAvatarSheets(changes: AvatarChanges, voices: VoiceCallVoices | undefined) {
  const copy = useCopy(VIDEO_COPY);
  const toast = useToast();
  const [openSheet, setOpenSheet] = useState<OpenSheet | null>(null);
  // The prompts share one busy flag and one error, which is why `openNext` clears the error first:
  // a failed rename must not show up in the next prompt.
  const { busy, error, setError, attempt } = useAttempt(changes.errorText);
  const [restoredPhoto, storePhoto] = useKeptFile('avatar-photo');
  // Also forgets the stored photo, so a scene prompt that the user cancels doesn't come back
  // later.
  const close = () => {
    setOpenSheet(null);
    storePhoto(null);
  };
  // Waits for the previous sheet to close before showing the next one. A menu item can therefore
  // call this directly.
  const openNext = (next: OpenSheet) => {
    setError(null);
    afterSheetClose(() => setOpenSheet(next));
  };

  // Photos from the picker, from storage and from a lost pick all arrive here, so the size check
  // covers each of them. A photo of unknown size counts as 0 and passes.
  function askForScene(photo: PickedFile) {
    if ((photo.size ?? 0) > AVATAR_MAX_BYTES) toast.show(copy.tooBig, 'error');
    else {
      storePhoto(photo);
      openNext({ sheet: 'scene', photo, scene: '' });
    }
  }
  useRestoredFile(restoredPhoto, askForScene);
  // The list of recovered photos may be empty, so the first one is checked before use.
  useLostPick(AVATAR_PHOTO_PICKER, ([photo]) => photo && askForScene(photo));
  async function pick(from: 'camera' | 'library') {
    // The library returns a list even for one photo. Its first item is undefined if nothing was
    // picked, and then no prompt opens.
    const choose = async () =>
      from === 'camera' ? pickImageFromCamera() : (await pickImagesFromLibrary({ limit: 1 }))[0];
    try {
      const photo = await pickFor(AVATAR_PHOTO_PICKER, choose);
      if (photo) askForScene(photo);
    } catch {
      toast.show(copy.saveFailed, 'error');
    }
  }
  // Closes the prompt before sending, so the grid with its placeholder is visible meanwhile.
  // Closing also drops the stored photo, so after a failure the photo is stored again and the
  // prompt reopens with the same scene. The stored scene text is cleared only after success.
  async function upload(photo: PickedFile, scene: string) {
    close();
    const isDone = await changes.upload(photo, scene);
    if (isDone) return keepText(sceneDraftKey(), null);
    storePhoto(photo);
    // A sheet that the user has opened in the meantime stays open and is not replaced by the
    // prompt.
    setOpenSheet((last) => last ?? { sheet: 'scene', photo, scene });
  }
  // Closes the sheet only after success. After a failure it stays open, with the error and the
  // user's text.
  const save = async (work: () => Promise<unknown>) => {
    if (await attempt(work)) close();
  };

  // The items depend on the avatar's kind and state. A preset offers only the voice, and a failed
  // photo only removal. A ready photo with a scene and no background under way offers all five.
  function menuItems(avatar: VideoAvatar): MenuItem[] {
    const isUserPhoto = isPhoto(avatar);
    const canUse = !isUserPhoto || isReady(avatar);
    const canChangeBackground = isUserPhoto && canUse && !isGettingBackground(avatar);
    const opener = (sheet: 'voice' | 'rename' | 'delete' | 'background') => () => openNext({ sheet, avatar });
    // The menu has no place for an error and `restage` rejects on failure, so the toast is shown
    // here.
    const restoreOriginalPhoto = () =>
      changes
        .restage(avatar, '')
        .catch((failure: unknown) => toast.show(changes.errorText(failure), 'error'));
    const items: (MenuItem | false)[] = [
      canUse && { label: copy.changeVoice, icon: 'mic-outline', onPress: opener('voice') },
      canChangeBackground && {
        label: copy.changeBackground,
        icon: 'sparkles-outline',
        onPress: opener('background'),
      },
      canChangeBackground &&
        Boolean(avatar.scene) && {
          label: copy.originalPhoto,
          icon: 'arrow-undo-outline',
          onPress: restoreOriginalPhoto,
        },
      isUserPhoto && canUse && { label: copy.rename, icon: 'pencil-outline', onPress: opener('rename') },
      isUserPhoto && {
        label: copy.remove,
        icon: 'trash-outline',
        destructive: true,
        onPress: opener('delete'),
      },
    ];
    // Only `false` is filtered out. This is why the scene is turned into a boolean above: an empty
    // string would stay in the list as an item.
    return items.filter((item) => item !== false);
  }

  function renderSheet(current: OpenSheet) {
    // A prompt can't be dismissed while its request is running, so a failure still has a place to
    // appear.
    const closeUnlessBusy = () => busy || close();
    const prompt = { visible: true, busy, error: error ?? undefined, onClose: closeUnlessBusy };
    const scenePrompt = {
      ...prompt,
      placeholder: copy.scenePlaceholder,
      icon: 'image-outline',
      maxLength: LONGEST_SCENE,
      chips: copy.sceneIdeas,
    } as const;
    switch (current.sheet) {
      case 'menu': {
        const { avatar, anchor } = current;
        // The avatar's own error is more specific than the general status text, so it comes first.
        // A ready avatar without an error gets no caption.
        const state = avatar.error || statusText(avatar, copy) || undefined;
        return (
          <SheetMenu
            visible
            anchor={anchor}
            align="end"
            caption={state}
            items={menuItems(avatar)}
            onClose={close}
          />
        );
      }
      case 'photo':
        return (
          <SheetMenu
            visible
            anchor={current.anchor}
            align="end"
            items={[
              { label: copy.camera, icon: 'camera-outline', onPress: () => void pick('camera') },
              { label: copy.library, icon: 'image-outline', onPress: () => void pick('library') },
            ]}
            onClose={close}
          />
        );
      // A new avatar may have an empty scene, which keeps the photo's background. `upload` closes
      // this prompt itself and reports its own errors, so it doesn't go through `save`.
      case 'scene':
        return (
          <PromptSheet
            {...scenePrompt}
            title={copy.sceneTitle}
            subtitle={copy.sceneHint}
            initialValue={current.scene}
            keptText={keptInPrompt(sceneDraftKey())}
            allowEmpty
            confirmLabel={copy.createConfirm}
            onSubmit={(scene) => void upload(current.photo, scene)}
          />
        );
      // Unlike the prompt for a new avatar, this one doesn't set `allowEmpty`; going back to the
      // original photo has its own menu item. The stored text is cleared after `restage` succeeds,
      // as a rejection skips that line and keeps the draft.
      case 'background':
        return (
          <PromptSheet
            {...scenePrompt}
            title={copy.changeBackground}
            subtitle={copy.sceneHintChange}
            initialValue={current.avatar.scene ?? ''}
            keptText={keptInPrompt(sceneDraftKey(current.avatar))}
            confirmLabel={copy.generate}
            onSubmit={(scene) =>
              void save(async () => {
                await changes.restage(current.avatar, scene);
                keepText(sceneDraftKey(current.avatar), null);
              })
            }
          />
        );
      case 'rename':
        return (
          <PromptSheet
            {...prompt}
            title={copy.renameTitle}
            initialValue={current.avatar.name ?? ''}
            placeholder={copy.namePlaceholder}
            confirmLabel={copy.save}
            maxLength={LONGEST_NAME}
            onSubmit={(name) => void save(() => changes.rename(current.avatar, name))}
          />
        );
      // `remove` shows its own error toast and doesn't reject, so its result can be ignored here.
      case 'delete':
        return (
          <ConfirmSheet
            visible
            title={copy.removeTitle}
            message={`${current.avatar.name} · ${copy.removeNote}`}
            messageLines={2}
            confirmLabel={copy.remove}
            onConfirm={() => void changes.remove(current.avatar)}
            onClose={close}
          />
        );
      case 'voice': {
        const { avatar } = current;
        // This is the voice the avatar really speaks with, which for a photo without its own voice
        // is the user's call voice. The picker starts with it selected.
        const voice = voiceIdOf(avatar, voices);
        return (
          <VoicePickerSheet
            visible
            data={voices && { ...voices, selected: voice }}
            message={copy.voiceNote(avatar.name ?? '')}
            confirmLabel={copy.useVoice}
            onConfirm={(next) => {
              close();
              // Confirming the same voice sends nothing. A photo that uses the call voice
              // therefore doesn't get that voice fixed as its own.
              if (next && next !== voice) void changes.saveVoice(avatar, next);
            }}
            onClose={close}
          />
        );
      }
    }
  }

  // `open` is `openNext`, so sheets opened from the screen also start without an old error.
  // `sheets` is null while nothing is open.
  return { open: openNext, sheets: openSheet && renderSheet(openSheet) };
}
