import { useEffect } from 'react';
import { type FileRecorder, useFileRecorder } from '@/platform/sound/audioRecorder';

/** Records into files on devices without live audio. `onRecorder` must be stable. */
export function LibraryVoiceRecorderBridge({
  onRecorder,
}: {
  onRecorder: (recorder: FileRecorder | null) => void;
}) {
  const recorder = useFileRecorder();
  useEffect(() => {
    onRecorder(recorder);
    return () => onRecorder(null);
  }, [onRecorder, recorder]);
  return null;
}
