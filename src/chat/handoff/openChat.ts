import { openAppSection } from '@/navigation/openRoutes';

/** A chat that is kept once something was said in it. The draft key tells two of them apart. */
export function newTemporaryChatRoute(draftKey = newDraftKey()) {
  return {
    pathname: '/chat/[id]',
    params: {
      id: 'new',
      temp: '1',
      draftKey,
      focus: '1',
      // Emptied, or the assistant tab would keep those of the chat before.
      project: '',
      createMention: '',
      createSkill: '',
      sendModel: '',
      sendEffort: '',
    },
  } as const;
}

const newDraftKey = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 9)}`;

export const openTemporaryChat = ({ params }: ReturnType<typeof newTemporaryChatRoute>) =>
  openAppSection({ pathname: '/(tabs)/assistant', params });

/** An existing chat, as itself: nothing that the route asked of the one before holds for it. */
export const openChatById = (id: string) =>
  openAppSection({
    pathname: '/(tabs)/assistant',
    params: { id, temp: '', draftKey: '', project: '', focusRun: '', focusMsg: '' },
  });
