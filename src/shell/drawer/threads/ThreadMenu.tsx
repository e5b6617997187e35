import type { Project } from '@/api/endpoints/work/projects';
import { threadTitle } from '@/chat/requests/chatTitles';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { unsavedTitleOf } from '@/conversations/threads/unsavedTitles';
import { type Translate, useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { isGuestThread } from '@/sharing/membership/chatPeople';
import { LeaveChatSheet } from '@/sharing/membership/LeaveChatSheet';
import { useDeletionNote } from '@/sharing/membership/useDeletionNote';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import { PIN_ICON, SELECT_ICON, UNPIN_ICON } from '@/ui/icons/menuIcons';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { ProjectDetailsSheet } from '@/work/projects/ProjectDetailsSheet';
import { ROW_HEIGHT } from '../drawerStyles';
import { BotNameForm } from './BotNameForm';
import { isPickable } from './threadRowFacts';
import type { ThreadActions } from './useThreadActions';

const MAX_TITLE = 120;

export type ThreadDialog =
  | { kind: 'menu'; thread: ThreadItem; anchor: MenuAnchor }
  | { kind: 'title' | 'bot name' | 'project' | 'new project' | 'deletion' | 'leaving'; thread: ThreadItem };

type ThreadMenuProps = {
  dialog: ThreadDialog;
  showDialog: (dialog: ThreadDialog | null) => void;
  actions: ThreadActions;
  projects: readonly Project[];
  startSelecting: (thread: ThreadItem, rowHeight: number) => void;
};

const COPY = {
  'zh-CN': { deleteAssistant: '删除助手？' },
  'zh-TW': { deleteAssistant: '刪除助手？' },
  en: { deleteAssistant: 'Delete assistant?' },
};

export function ThreadMenu({ dialog, showDialog, actions, projects, startSelecting }: ThreadMenuProps) {
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  const { thread } = dialog;
  const close = () => showDialog(null);
  const name = (thread.kind === 'ai' ? threadTitle(thread, t) : thread.title?.trim()) ?? '';
  const deletionNote = useDeletionNote([String(thread.id)], name);

  switch (dialog.kind) {
    case 'menu':
      return (
        <SheetMenu
          visible
          anchor={dialog.anchor}
          align="end"
          items={menuItems({
            thread,
            t,
            actions,
            startSelecting: () => startSelecting(thread, dialog.anchor.h ?? ROW_HEIGHT),
            openDialog: (kind) => afterSheetClose(() => showDialog({ kind, thread })),
          })}
          onClose={close}
        />
      );
    case 'title':
      return (
        <PromptSheet
          visible
          title={t('common.rename')}
          initialValue={
            unsavedTitleOf(String(thread.id)) ??
            (thread.kind === 'ai' ? threadTitle(thread, t) : (thread.title ?? ''))
          }
          maxLength={MAX_TITLE}
          confirmLabel={t('common.save')}
          onClose={close}
          onSubmit={(title) => {
            close();
            void actions.rename(thread, title);
          }}
        />
      );
    case 'bot name':
      return <BotNameForm thread={thread} onClose={close} />;
    case 'project':
      return (
        <SheetMenu
          visible
          title={t('projects.chooseProject')}
          items={[
            {
              label: t('projects.newProject'),
              icon: 'add',
              onPress: () => afterSheetClose(() => showDialog({ kind: 'new project', thread })),
            },
            ...projects.map(
              ({ id, name }): MenuItem => ({
                label: name?.trim() || t('drawer.projects'),
                icon: 'folder-outline',
                onPress: () => void actions.addToProject(thread, id),
              }),
            ),
          ]}
          onClose={close}
        />
      );
    case 'new project':
      return (
        <ProjectDetailsSheet
          visible
          onClose={close}
          onDone={({ id }) => {
            close();
            void actions.addToProject(thread, id);
          }}
        />
      );
    case 'deletion':
      return (
        <ConfirmSheet
          visible
          title={thread.kind === 'bot' ? copy.deleteAssistant : t('messages.deleteThreadConfirm')}
          message={deletionNote}
          messageLines={4}
          confirmLabel={t('common.delete')}
          onClose={close}
          onConfirm={() => void actions.remove(thread)}
        />
      );
    case 'leaving':
      return (
        <LeaveChatSheet visible name={name} onClose={close} onLeave={() => void actions.leaveChat(thread)} />
      );
  }
}

type MenuContext = {
  thread: ThreadItem;
  t: Translate;
  actions: ThreadActions;
  startSelecting: () => void;
  openDialog: (kind: Exclude<ThreadDialog['kind'], 'menu'>) => void;
};

function menuItems({ thread, t, actions, startSelecting, openDialog }: MenuContext): MenuItem[] {
  const { kind, pinned, project_id } = thread;
  const pin: MenuItem = {
    label: t(pinned ? 'drawer.unpin' : 'drawer.pin'),
    icon: pinned ? UNPIN_ICON : PIN_ICON,
    onPress: () => void actions.togglePin(thread),
  };
  if (isGuestThread(thread)) {
    const leave: MenuItem = {
      label: t('chatMembers.leave'),
      icon: 'exit-outline',
      destructive: true,
      onPress: () => openDialog('leaving'),
    };
    return [pin, leave];
  }

  const isOwnChat = kind === 'chat' || kind === 'ai';
  const items: (MenuItem | false)[] = [
    (isOwnChat || kind === 'bot' || kind === 'bot_group') && {
      label: t('common.rename'),
      icon: 'pencil-outline',
      onPress: () => openDialog(isOwnChat ? 'title' : 'bot name'),
    },
    kind !== 'ai' && pin,
    isOwnChat &&
      (project_id
        ? {
            label: t('projects.removeFromProject'),
            icon: 'folder-open-outline',
            onPress: () => void actions.removeFromProject(thread),
          }
        : {
            label: t('projects.addToProject'),
            icon: 'folder-outline',
            onPress: () => openDialog('project'),
          }),
    isPickable(thread) && {
      label: t('select.start'),
      icon: SELECT_ICON,
      onPress: startSelecting,
    },
    kind !== 'ai' && {
      label: t('common.delete'),
      icon: 'trash-outline',
      destructive: true,
      onPress: () => openDialog('deletion'),
    },
  ];
  return items.filter((item) => item !== false);
}
