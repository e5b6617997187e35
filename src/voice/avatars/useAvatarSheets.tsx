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
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useToast } from '@/ui/toast/ToastProvider';
import { VoicePickerSheet } from '../picker/VoicePickerSheet';
import type { VoiceCallVoices } from '../voices/voiceList';
import { isPhoto, isReady, stateLine, voiceOf } from './avatarView';
import type { AvatarChanges } from './useAvatarChanges';
import { AVATAR_MAX_BYTES, isStaging, type VideoAvatar } from './videoAvatars';
import { VIDEO_COPY } from './videoCopy';

const VIDEO_AVATAR = 'video-avatar';

const LONGEST_NAME = 20;
const LONGEST_SCENE = 200;

const sceneOf = (avatar?: VideoAvatar) => `avatar-scene:${avatar?.id ?? 'new'}`;

type Shown =
  | { sheet: 'menu'; avatar: VideoAvatar; anchor: MenuAnchor | null }
  | { sheet: 'voice' | 'rename' | 'delete' | 'background'; avatar: VideoAvatar }
  | { sheet: 'photo'; anchor: MenuAnchor | null }
  | { sheet: 'scene'; photo: PickedFile; scene: string };

export function useAvatarSheets(changes: AvatarChanges, voices: VoiceCallVoices | undefined) {
  const copy = useCopy(VIDEO_COPY);
  const toast = useToast();
  const [shown, setShown] = useState<Shown | null>(null);
  const { busy, error, setError, attempt } = useAttempt(changes.wording);
  const [leftPhoto, keepPhoto] = useKeptFile('avatar-photo');
  const close = () => {
    setShown(null);
    keepPhoto(null);
  };
  const openNext = (next: Shown) => {
    setError(null);
    afterSheetClose(() => setShown(next));
  };

  function askForScene(photo: PickedFile) {
    if ((photo.size ?? 0) > AVATAR_MAX_BYTES) toast.show(copy.tooBig, 'error');
    else {
      keepPhoto(photo);
      openNext({ sheet: 'scene', photo, scene: '' });
    }
  }
  useRestoredFile(leftPhoto, askForScene);
  useLostPick(VIDEO_AVATAR, ([photo]) => photo && askForScene(photo));
  async function pick(from: 'camera' | 'library') {
    const choose = async () =>
      from === 'camera' ? pickImageFromCamera() : (await pickImagesFromLibrary({ limit: 1 }))[0];
    try {
      const photo = await pickFor(VIDEO_AVATAR, choose);
      if (photo) askForScene(photo);
    } catch {
      toast.show(copy.saveFailed, 'error');
    }
  }
  async function upload(photo: PickedFile, scene: string) {
    close();
    const isDone = await changes.upload(photo, scene);
    if (isDone) return keepText(sceneOf(), null);
    keepPhoto(photo);
    setShown((other) => other ?? { sheet: 'scene', photo, scene });
  }
  const save = async (work: () => Promise<unknown>) => {
    if (await attempt(work)) close();
  };

  function menuItems(avatar: VideoAvatar): MenuItem[] {
    const own = isPhoto(avatar);
    const usable = !own || isReady(avatar);
    const stageable = own && usable && !isStaging(avatar);
    const opens = (sheet: 'voice' | 'rename' | 'delete' | 'background') => () => openNext({ sheet, avatar });
    const toPhoto = () =>
      changes.restage(avatar, '').catch((failure: unknown) => toast.show(changes.wording(failure), 'error'));
    const items: (MenuItem | false)[] = [
      usable && { label: copy.changeVoice, icon: 'mic-outline', onPress: opens('voice') },
      stageable && { label: copy.changeBackground, icon: 'sparkles-outline', onPress: opens('background') },
      stageable &&
        Boolean(avatar.scene) && { label: copy.originalPhoto, icon: 'arrow-undo-outline', onPress: toPhoto },
      own && usable && { label: copy.rename, icon: 'pencil-outline', onPress: opens('rename') },
      own && { label: copy.remove, icon: 'trash-outline', destructive: true, onPress: opens('delete') },
    ];
    return items.filter((item) => item !== false);
  }

  function sheetOf(current: Shown) {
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
        const state = avatar.error || stateLine(avatar, copy) || undefined;
        return (
          <SheetMenu
            visible
            anchor={anchor}
            align="end"
            title={state}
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
      case 'scene':
        return (
          <PromptSheet
            {...scenePrompt}
            title={copy.sceneTitle}
            subtitle={copy.sceneHint}
            initialValue={current.scene}
            kept={keptInPrompt(sceneOf())}
            allowEmpty
            confirmLabel={copy.createConfirm}
            onSubmit={(scene) => void upload(current.photo, scene)}
          />
        );
      case 'background':
        return (
          <PromptSheet
            {...scenePrompt}
            title={copy.changeBackground}
            subtitle={copy.sceneHintChange}
            initialValue={current.avatar.scene ?? ''}
            kept={keptInPrompt(sceneOf(current.avatar))}
            confirmLabel={copy.generate}
            onSubmit={(scene) =>
              void save(async () => {
                await changes.restage(current.avatar, scene);
                keepText(sceneOf(current.avatar), null);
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
        const voice = voiceOf(avatar, voices);
        return (
          <VoicePickerSheet
            visible
            data={voices && { ...voices, selected: voice }}
            message={copy.voiceNote(avatar.name ?? '')}
            confirmLabel={copy.useVoice}
            onConfirm={(next) => {
              close();
              if (next && next !== voice) void changes.saveVoice(avatar, next);
            }}
            onClose={close}
          />
        );
      }
    }
  }

  return { open: openNext, sheets: shown && sheetOf(shown) };
}
