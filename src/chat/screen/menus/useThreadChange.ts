import { useQueryClient } from '@tanstack/react-query';
import { useThreadFacts } from '@/chat/conversation/threadFacts';
import { deleteThread, renameThread, setThreadPinned, setThreadProject } from '@/chat/menus/threadChanges';
import { useChat } from '@/chat/state/ChatContext';
import { stillShown } from '@/chat/state/chatIdentity';
import { showProject } from '@/chat/state/conversationState';
import { userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { isGuestRole } from '@/sharing/membership/chatPeople';

type Project = { id: string; name: string };

/** Changes that the header's menu offers for the open chat. */
export function useThreadChange() {
  const chat = useChat();
  const client = useQueryClient();
  const { t } = useTranslation();
  const { toast } = chat.surroundings;
  const { thread: listed } = useThreadFacts();
  // Somebody else's chat may be missing from the thread list, which would contain the user's role.
  const thread = isGuestRole(chat.memberRole.get())
    ? { ...listed, kind: 'chat', share_role: chat.memberRole.get() ?? undefined }
    : listed;

  const showError =
    (fallback: TextKey) =>
    (reason: unknown): void =>
      toast.error(userErrorMessage(reason, t(fallback)), t(fallback));
  const showNotSaved = showError('common.saveFailed');

  return {
    togglePin() {
      setThreadPinned(client, thread, !thread.pinned, toast.show).catch(() =>
        toast.error(t('common.saveFailed')),
      );
    },
    renameChat(newName: string) {
      const name = newName.trim();
      if (name) renameThread(client, thread, name, toast.show).catch(showNotSaved);
    },
    moveToProject(project: Project | null) {
      const before = chat.projectChip.get();
      showProject(chat, project);
      if (chat.parameters.get().project) chat.surroundings.setParameters({ project: '' });
      const isShown = stillShown(chat);
      setThreadProject(client, { ...thread, project_id: before?.id }, project?.id ?? null).catch((reason) => {
        if (isShown()) showProject(chat, before);
        showNotSaved(reason);
      });
    },
    remove() {
      chat.surroundings.openNewChat();
      deleteThread(client, thread).catch(showError('common.deleteFailed'));
    },
  };
}
