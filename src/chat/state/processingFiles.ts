import type { OpenChat } from '@/chat/openChat';

export const setProcessing = ({ processingFiles }: OpenChat, percent: number | null) =>
  processingFiles.set(percent);

/** `processingFiles` is null while all uploading files show their own progress. */
export function noteProgress({ processingFiles }: OpenChat, percent: number) {
  if (processingFiles.get() !== null) processingFiles.set(percent);
}

export const isProcessing = ({ processingFiles }: OpenChat): boolean => processingFiles.get() !== null;
export const useProcessing = ({ processingFiles }: OpenChat): boolean =>
  processingFiles.use((percent) => percent !== null);
