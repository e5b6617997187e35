import { memo, useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isFromOutside } from '@/api/addresses/mediaAddresses';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { viewerTarget } from '@/files/viewerTarget';
import { useUiLanguage } from '@/i18n/translation';
import { TapToPlay } from '@/render/media/TapToPlay';
import { SwipePager } from '../SwipePager';
import type { GalleryEntry } from '../viewerStack';
import { AttachmentVideo } from './AttachmentVideo';
import { GalleryVideoPoster } from './GalleryVideoPoster';
import { ZoomableImage } from './ZoomableImage';

type MediaPagerProps = {
  entries: readonly GalleryEntry[];
  index: number;
  onIndex: (index: number) => void;
  onGone: (status: number, uri: string) => void;
  onClose: () => void;
};

export function MediaPager({ entries, index, onIndex, onGone, onClose }: MediaPagerProps) {
  const [zoomedKey, setZoomedKey] = useState<string | null>(null);
  const [isMoving, setIsMoving] = useState(false);
  /** Only the picture that was tapped in the chat may load from another site at once. Others wait for a tap. */
  const [tappedKey] = useState(() => entries[index]?.key);
  const keys = useMemo(() => entries.map(({ key }) => key), [entries]);
  const noteZoom = useCallback((key: string, zoomed: boolean) => {
    setZoomedKey((before) => (zoomed ? key : before === key ? null : before));
  }, []);
  return (
    <SwipePager
      keys={keys}
      index={index}
      onIndex={onIndex}
      onMovingChange={setIsMoving}
      // While a picture is enlarged, the finger moves the picture instead of turning the page.
      locked={zoomedKey === keys[index]}
      renderPage={(page) => {
        const entry = entries[page];
        const isCurrent = page === index;
        return (
          entry && (
            <MediaPage
              entry={entry}
              isCurrent={isCurrent}
              onGone={onGone}
              onClose={onClose}
              isTapped={entry.key === tappedKey}
              active={isCurrent && !isMoving}
              onZoom={noteZoom}
            />
          )
        );
      }}
    />
  );
}

type MediaPageProps = Pick<MediaPagerProps, 'onGone' | 'onClose'> & {
  entry: GalleryEntry;
  isCurrent: boolean;
  isTapped: boolean;
  active: boolean;
  onZoom: (key: string, zoomed: boolean) => void;
};

const MediaPage = memo(function MediaPage(props: MediaPageProps) {
  const { entry, isCurrent, isTapped, active, onGone, onClose, onZoom } = props;
  const [attempt, setAttempt] = useState(0);
  const [mayPlay, setMayPlay] = useState(isTapped);
  const { bottom, left, right } = useSafeAreaInsets();
  const target = viewerTarget(entry, useUiLanguage());
  const uri = canonicalApiUrl(target.uri);
  const { key } = entry;
  const noteZoom = useCallback((zoomed: boolean) => onZoom(key, zoomed), [key, onZoom]);
  const retry = () => setAttempt(attempt + 1);
  if (target.kind === 'video') {
    const { name, fileId } = entry;
    if (!mayPlay && isFromOutside(uri)) return <TapToPlay uri={uri} onPress={() => setMayPlay(true)} />;
    return (
      // The player's controls stay above the phone's own buttons.
      <View style={[styles.video, { paddingBottom: bottom, paddingLeft: left, paddingRight: right }]}>
        {isCurrent ? (
          <AttachmentVideo
            key={attempt}
            uri={uri}
            name={name}
            fileId={fileId}
            attempt={attempt}
            active={active}
            onRetry={retry}
            onGone={(status) => onGone(status, uri)}
          />
        ) : (
          <GalleryVideoPoster uri={uri} />
        )}
      </View>
    );
  }
  return (
    <ZoomableImage
      key={`${attempt} ${uri}`}
      uri={uri}
      source={entry.sourceUri}
      name={entry.name}
      mime={entry.mime}
      onClose={onClose}
      onZoomChange={noteZoom}
      onRetry={retry}
      onGone={(status) => onGone(status, uri)}
    />
  );
});

const styles = StyleSheet.create({ video: { flex: 1, alignSelf: 'stretch' } });
