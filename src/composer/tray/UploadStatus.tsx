/*
 * Covers a tile or badge with the state of its upload: a ring or spinner while it runs, a retry
 * button after a failure, otherwise nothing. Whether it runs is told by the parent, while progress
 * and failure are looked up by the URI of the file. A running upload comes first, so an earlier
 * failure stays hidden during a new attempt.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { STAGED_UPLOAD_FAILED, useStagedUpload } from '@/composer/uploads/uploadProgress';
import type { PickedFile } from '@/files/pickedFile';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { progressBar } from '@/ui/controls/progressBar';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';

const STROKE = 2.5;

type UploadStatusProps = {
  file: PickedFile;
  uploading: boolean;
  ringSize: number;
  onRetry?: (file: PickedFile) => void;
};

export function UploadStatus({ file, uploading, ringSize, onRetry }: UploadStatusProps) {
  const { t } = useTranslation();
  const progress = useStagedUpload(file.uri) ?? 0;
  // The ring needs a value strictly between 0 and 100. At 0 there is nothing to draw yet, and at
  // 100 the spinner shows that the upload still isn't over.
  if (uploading) {
    return (
      <View style={[styles.overlay, styles.passive]}>
        {progress > 0 && progress < 100 ? (
          <Ring size={ringSize} progress={progress} label={shownFileName(file.name)} />
        ) : (
          <Spinner color="#fff" />
        )}
      </View>
    );
  }
  // Without `onRetry` a failure isn't shown here.
  if (progress !== STAGED_UPLOAD_FAILED || !onRetry) return null;
  return (
    <Touchable
      accessibilityLabel={t('chat.retryUploadA11y', { name: shownFileName(file.name) })}
      onPress={() => onRetry(file)}
      style={styles.overlay}
    >
      <Ionicons name="refresh" size={20} color="#fff" />
    </Touchable>
  );
}

function Ring({ size, progress, label }: { size: number; progress: number; label: string }) {
  // The stroke is centred on the circle, so half of it lies outside the radius and would be cut
  // off without this.
  const radius = (size - STROKE) / 2;
  const circumference = 2 * Math.PI * radius;
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: STROKE, fill: 'none' };
  // SVG circles start at the right, so the quarter turn back makes the progress start at the top.
  return (
    <View
      {...progressBar(label, progress)}
      style={{ width: size, height: size, transform: [{ rotate: '-90deg' }] }}
    >
      <Svg width={size} height={size}>
        <Circle {...circle} stroke="rgba(255,255,255,0.35)" />
        <Circle
          {...circle}
          stroke="#fff"
          strokeLinecap="round"
          strokeDasharray={[circumference, circumference]}
          strokeDashoffset={circumference * (1 - progress / 100)}
        />
      </Svg>
    </View>
  );
}

/**
 * `passive` lets taps through, so a file can be opened while it uploads.
 */
const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  passive: { pointerEvents: 'none' },
});
