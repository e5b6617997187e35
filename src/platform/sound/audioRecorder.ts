import { RecordingPresets, useAudioRecorder } from 'expo-audio';
import { useMemo } from 'react';
import { Platform } from 'react-native';

/** Records a sound file. */
export type FileRecorder = {
  prepare(): Promise<void>;
  record(): void;
  /** Loudness in decibels, where it can be told. */
  status(): { level: number | undefined; durationMs: number };
  stop(): Promise<void>;
  /** Where the file lies once it has stopped. */
  uri(): string | null;
};

const HIGH_QUALITY = { ...RecordingPresets.HIGH_QUALITY, isMeteringEnabled: true };

/** A recorder that lives as long as the view. */
export function useFileRecorder(): FileRecorder {
  const recorder = useAudioRecorder(HIGH_QUALITY);
  return useMemo(
    () => ({
      prepare: () => recorder.prepareToRecordAsync(),
      record() {
        try {
          recorder.record();
        } catch (error) {
          // Phones would take it for one that still records, and refuse every other take.
          recorder.stop().catch(() => {});
          throw error;
        }
      },
      status() {
        const { metering, durationMillis } = recorder.getStatus();
        return { level: metering, durationMs: durationMillis };
      },
      stop() {
        // Browsers let go of the microphone only after a recording has begun.
        if (Platform.OS === 'web' && !recorder.isRecording) recorder.record();
        return recorder.stop();
      },
      uri: () => recorder.uri,
    }),
    [recorder],
  );
}
