import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { MyVoice } from '@/api/endpoints/voice/speech';
import { addedItems, createSendOrFind, ignoreGone } from '@/api/request/lostAnswers';
import { queryClient } from '@/cache/queryClient';
import { userErrorMessage } from '@/i18n/errorWording';
import { useCopy } from '@/i18n/useCopy';
import { useToast } from '@/ui/notices/useToast';
import { wasDeclined } from '../cloning/cloneRequest';
import { LIBRARY_COPY } from './libraryCopy';
import { usePreview } from './usePreview';

type Cloned = Awaited<ReturnType<typeof api.cloneMyVoice>>;

/**
 * Making a voice costs credits. After a lost response, this looks for the voice on the server before sending
 * the sample again.
 */
const sendOnce = createSendOrFind<Cloned>();

/** The user's voice library, which is separate from the voices for calls. */
export function useVoiceLibrary(userId: string) {
  const copy = useCopy(LIBRARY_COPY);
  const toast = useToast();
  const play = usePreview();
  const [cloning, setCloning] = useState(false);
  const [loadingId, setLoadingId] = useState<string | null>(null);

  const queryKey = ['my-voices', userId] as const;
  const query = useQuery({ queryKey, queryFn: api.getMyVoices });
  const refresh = () => queryClient.invalidateQueries({ queryKey });
  const showError = (failure: unknown) => {
    if (!wasDeclined(failure)) toast.show(userErrorMessage(failure, copy.fail), 'error');
  };

  return {
    query,
    voices: query.data?.voices ?? [],
    cloning,
    loadingId,
    async clone(uri: string, name: string): Promise<boolean> {
      setCloning(true);
      try {
        const voicesBefore = query.data?.voices;
        const { preview_audio } = await sendOnce(
          uri,
          () => api.cloneMyVoice(uri, name.trim() || undefined),
          async () =>
            addedItems(voicesBefore, (await api.getMyVoices()).voices).length > 0 && { preview_audio: null },
        );
        await refresh();
        toast.show(copy.cloneDone, 'success');
        void play(preview_audio);
        return true;
      } catch (failure) {
        showError(failure);
        return false;
      } finally {
        setCloning(false);
      }
    },
    async preview({ id, speed }: MyVoice) {
      if (loadingId) return;
      setLoadingId(id);
      try {
        const sample = { speed: speed ?? undefined, voiceKind: 'clone', voiceRef: id };
        void play((await api.previewMyVoice(sample)).preview_audio);
      } catch (failure) {
        showError(failure);
      } finally {
        setLoadingId(null);
      }
    },
    async remove({ id }: MyVoice) {
      try {
        await api.deleteMyLibVoice(id).catch(ignoreGone);
        await refresh();
      } catch {
        toast.show(copy.fail, 'error');
      }
    },
  };
}

export type VoiceLibrary = ReturnType<typeof useVoiceLibrary>;
