import { memo, useCallback, useEffect, useRef, useState } from 'react';
import {
  FlatList,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { viewerTarget } from '@/files/viewerTarget';
import { useUiLanguage } from '@/i18n/translation';
import type { GalleryEntry } from '../viewerStack';
import { AttachmentVideo } from './AttachmentVideo';
import { GalleryVideoPoster } from './GalleryVideoPoster';
import { settledPage } from './pagerPlace';
import { ZoomableImage } from './ZoomableImage';

type MediaPagerProps = {
  entries: readonly GalleryEntry[];
  index: number;
  onIndex: (index: number) => void;
  onClose: () => void;
};

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/** Pictures and videos to swipe through. Only those beside the current one are there. */
export function MediaPager({ entries, index, onIndex, onClose }: MediaPagerProps) {
  const list = useRef<FlatList<GalleryEntry>>(null);
  const [{ width, height }, setSize] = useState({ width: useWindowDimensions().width, height: 0 });
  const [zoomedKey, setZoomedKey] = useState<string | null>(null);
  const [paused, setPaused] = useState(false);
  const current = useRef(index);
  current.current = index;

  useEffect(() => {
    list.current?.scrollToOffset({ offset: current.current * width, animated: false });
  }, [width]);

  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    if (width > 0)
      setSize((size) => (size.width === width && size.height === height ? size : { width, height }));
  };
  const follow = ({ nativeEvent }: ScrollEvent) => {
    const offset = nativeEvent.contentOffset.x;
    // On its way to the first page the list passes others.
    if (Math.abs(offset - index * width) > width + 1) return;
    const page = settledPage(offset, width, entries.length);
    setPaused(page === null);
    if (page !== null && page !== index) onIndex(page);
  };
  const noteZoom = useCallback((key: string, zoomed: boolean) => {
    setZoomedKey((before) => (zoomed ? key : before === key ? null : before));
  }, []);

  return (
    <View onLayout={measure} style={styles.fill}>
      {height > 0 && (
        <FlatList
          ref={list}
          horizontal
          pagingEnabled
          data={entries}
          keyExtractor={({ key }) => key}
          extraData={[index, paused, width, height]}
          renderItem={({ item, index: place }) => (
            <View style={{ width, height }}>
              <MediaPage
                entry={item}
                active={place === index && !paused}
                isCurrent={place === index}
                onClose={onClose}
                onZoom={noteZoom}
              />
            </View>
          )}
          getItemLayout={(_, place) => ({ length: width, offset: width * place, index: place })}
          initialScrollIndex={index}
          initialNumToRender={1}
          maxToRenderPerBatch={2}
          windowSize={3}
          removeClippedSubviews
          scrollEnabled={zoomedKey !== entries[index]?.key}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={follow}
          onScrollEndDrag={follow}
          onMomentumScrollEnd={follow}
        />
      )}
    </View>
  );
}

type MediaPageProps = {
  entry: GalleryEntry;
  isCurrent: boolean;
  /** Plays, unless a finger is turning pages. */
  active: boolean;
  onClose: () => void;
  onZoom: (key: string, zoomed: boolean) => void;
};

const MediaPage = memo(function MediaPage({ entry, isCurrent, active, onClose, onZoom }: MediaPageProps) {
  const [attempt, setAttempt] = useState(0);
  const target = viewerTarget(entry, useUiLanguage());
  const uri = canonicalApiUrl(target.uri);
  const { key } = entry;
  const noteZoom = useCallback((zoomed: boolean) => onZoom(key, zoomed), [key, onZoom]);
  const retry = () => setAttempt(attempt + 1);
  if (target.kind === 'video') {
    const { name, fileId } = entry;
    if (!isCurrent) return <GalleryVideoPoster uri={uri} />;
    return <AttachmentVideo key={attempt} {...{ uri, name, fileId, attempt, active }} onRetry={retry} />;
  }
  return (
    <ZoomableImage
      key={`${attempt} ${uri}`}
      uri={uri}
      onClose={onClose}
      onZoomChange={noteZoom}
      onRetry={retry}
    />
  );
});

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
