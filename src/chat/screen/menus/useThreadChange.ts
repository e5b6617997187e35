import { useQueryClient } from '@tanstack/react-query';
import { useThreadFacts } from '@/chat/conversation/threadFacts';
import { deleteThreads, renameThread, setThreadPinned, setThreadProject } from '@/chat/menus/threadChanges';
import { useChat } from '@/chat/state/ChatContext';
import { stillShown } from '@/chat/state/chatIdentity';
import { showProject } from '@/chat/state/conversationState';
import { useTranslation } from '@/i18n/translation';
import { isGuestRole } from '@/sharing/membership/chatPeople';

type Project = { id: string; name: string };

/** Changes the chat as a whole. All of it shows at once, and is taken back when it fails. */
export function useThreadChange() {
  const chat = useChat();
  const client = useQueryClient();
  const { t } = useTranslation();
  const { toast } = chat.surroundings;
  const { thread: listed } = useThreadFacts();
  // The list names the role only for others' chats that are in it.
  const thread = isGuestRole(chat.memberRole.get())
    ? { ...listed, kind: 'chat', share_role: chat.memberRole.get() ?? undefined }
    : listed;

  const sayNotSaved = () => toast.show(t('common.saveFailed'), 'error');

  return {
    togglePin() {
      setThreadPinned(client, thread, !thread.pinned).catch(sayNotSaved);
    },
    renameChat(given: string) {
      const name = given.trim();
      if (name) renameThread(client, thread, name).catch(sayNotSaved);
    },
    moveToProject(project: Project | null) {
      const before = chat.projectChip.get();
      showProject(chat, project);
      if (chat.parameters.get().project) chat.surroundings.setParameters({ project: '' });
      const isShown = stillShown(chat);
      setThreadProject(client, { ...thread, project_id: before?.id }, project?.id ?? null).catch(() => {
        if (isShown()) showProject(chat, before);
        sayNotSaved();
      });
    },
    async remove() {
      chat.surroundings.openNewChat();
      const failed = await deleteThreads(client, [thread]);
      if (failed.length) toast.show(t('common.deleteFailed'), 'error');
    },
  };
}
