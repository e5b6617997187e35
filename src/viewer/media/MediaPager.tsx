import { memo, useCallback, useMemo, useState } from 'react';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { viewerTarget } from '@/files/viewerTarget';
import { useUiLanguage } from '@/i18n/translation';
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

/** Pictures and videos to swipe through. */
export function MediaPager({ entries, index, onIndex, onGone, onClose }: MediaPagerProps) {
  const [zoomedKey, setZoomedKey] = useState<string | null>(null);
  const [moving, setMoving] = useState(false);
  const keys = useMemo(() => entries.map(({ key }) => key), [entries]);
  const noteZoom = useCallback((key: string, zoomed: boolean) => {
    setZoomedKey((before) => (zoomed ? key : before === key ? null : before));
  }, []);
  return (
    <SwipePager
      keys={keys}
      index={index}
      onIndex={onIndex}
      onMoving={setMoving}
      // One finger moves the enlarged picture.
      locked={zoomedKey === keys[index]}
      renderPage={(place) => {
        const entry = entries[place];
        const isCurrent = place === index;
        return (
          entry && (
            <MediaPage
              {...{ entry, isCurrent, onGone, onClose }}
              active={isCurrent && !moving}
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
  /** Plays, unless a finger is turning pages. */
  active: boolean;
  onZoom: (key: string, zoomed: boolean) => void;
};

const MediaPage = memo(function MediaPage(props: MediaPageProps) {
  const { entry, isCurrent, active, onGone, onClose, onZoom } = props;
  const [attempt, setAttempt] = useState(0);
  const target = viewerTarget(entry, useUiLanguage());
  const uri = canonicalApiUrl(target.uri);
  const { key } = entry;
  const noteZoom = useCallback((zoomed: boolean) => onZoom(key, zoomed), [key, onZoom]);
  const retry = () => setAttempt(attempt + 1);
  if (target.kind === 'video') {
    const { name, fileId } = entry;
    if (!isCurrent) return <GalleryVideoPoster uri={uri} />;
    return (
      <AttachmentVideo
        key={attempt}
        {...{ uri, name, fileId, attempt, active }}
        onRetry={retry}
        onGone={(status) => onGone(status, uri)}
      />
    );
  }
  return (
    <ZoomableImage
      key={`${attempt} ${uri}`}
      uri={uri}
      onClose={onClose}
      onZoomChange={noteZoom}
      onRetry={retry}
      onGone={(status) => onGone(status, uri)}
    />
  );
});
