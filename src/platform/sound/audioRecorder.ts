import { RecordingPresets, useAudioRecorder } from 'expo-audio';
import { useMemo } from 'react';
import { Platform } from 'react-native';

export type FileRecorder = {
  prepare(): Promise<void>;
  record(): void;
  /** `level` is in decibels; undefined if unknown. */
  status(): { level: number | undefined; durationMs: number };
  stop(): Promise<void>;
  uri(): string | null;
};

const HIGH_QUALITY = { ...RecordingPresets.HIGH_QUALITY, isMeteringEnabled: true };

export function useFileRecorder(): FileRecorder {
  const recorder = useAudioRecorder(HIGH_QUALITY);
  return useMemo(
    () => ({
      prepare: () => recorder.prepareToRecordAsync(),
      record() {
        try {
          recorder.record();
        } catch (error) {
          // Unless it is stopped, Android counts this recorder as active and refuses all others.
          recorder.stop().catch(() => {});
          throw error;
        }
      },
      status() {
        const { metering, durationMillis } = recorder.getStatus();
        return { level: metering, durationMs: durationMillis };
      },
      stop() {
        // Browsers release the microphone only after a recording was started.
        if (Platform.OS === 'web' && !recorder.isRecording) recorder.record();
        return recorder.stop();
      },
      uri: () => recorder.uri,
    }),
    [recorder],
  );
}
