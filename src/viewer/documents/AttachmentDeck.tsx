import { memo, useEffect, useRef, useState } from 'react';
import {
  ActivityIndicator,
  FlatList,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { pageRatio } from '@/files/pagedDocument';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { settledPage } from '../media/pagerPlace';
import type { PagesProps } from './AttachmentPages';
import { PageCounter } from './PageCounter';

/** Slides to swipe through. */
export function AttachmentDeck({ doc, local, backgroundColor, onFocus }: Omit<PagesProps, 'onFailure'>) {
  const list = useRef<FlatList>(null);
  const [{ width, height }, setSize] = useState({ width: useWindowDimensions().width, height: 0 });
  const [slide, setSlide] = useState(0);
  const shown = useRef(slide);
  shown.current = slide;

  useEffect(() => {
    // A turned phone keeps its slide.
    list.current?.scrollToOffset({ offset: shown.current * width, animated: false });
  }, [width]);

  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    if (width > 0) setSize({ width, height });
  };
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const next = settledPage(nativeEvent.contentOffset.x, width, doc.count);
    if (next === null || next === slide) return;
    setSlide(next);
    onFocus(next);
  };
  return (
    <View onLayout={measure} style={[styles.fill, { backgroundColor }]}>
      {height > 0 && (
        <FlatList
          ref={list}
          horizontal
          pagingEnabled
          data={Array.from({ length: doc.count }, (_, index) => index)}
          keyExtractor={String}
          extraData={[local, width, height]}
          renderItem={({ item }) => (
            <DeckSlide uri={local[item] ?? ''} ratio={pageRatio(doc, item)} width={width} height={height} />
          )}
          getItemLayout={(_, index) => ({ length: width, offset: width * index, index })}
          initialNumToRender={1}
          maxToRenderPerBatch={2}
          windowSize={3}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={follow}
          onMomentumScrollEnd={follow}
        />
      )}
      <PageCounter centred page={slide} count={doc.count} />
    </View>
  );
}

type DeckSlideProps = {
  /** "" until the picture is there. */
  uri: string;
  ratio: number;
  /** Of the whole page. */
  width: number;
  height: number;
};

export const DeckSlide = memo(({ uri, ratio, width, height }: DeckSlideProps) => {
  const across = Math.max(1, Math.min(width - 24, (height - 48) * ratio));
  const card = { width: across, height: across / ratio };
  return (
    <View style={[styles.slide, { width, height }]}>
      <View style={[styles.card, card]}>
        {uri ? (
          <CachedChatImage uri={uri} resizeMode="contain" style={styles.picture} />
        ) : (
          <ActivityIndicator color="#8e8e93" />
        )}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1, alignSelf: 'stretch' },
  slide: { alignItems: 'center', justifyContent: 'center' },
  card: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#fff', overflow: 'hidden' },
  picture: { width: '100%', height: '100%', backgroundColor: '#fff' },
});
