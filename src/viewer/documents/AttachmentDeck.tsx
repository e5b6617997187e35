import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { pageRatio } from '@/files/pagedDocument';
import { NoSlidePicture } from '@/render/cards/deck/NoSlidePicture';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { Spinner } from '@/ui/controls/Spinner';
import { SwipePager } from '../SwipePager';
import type { PagesProps } from './AttachmentPages';
import { PageCounter } from './PageCounter';

const NOTICE_COLOR = '#6b6b70';

export function AttachmentDeck({ doc, pageUris, backgroundColor, onFocus }: Omit<PagesProps, 'onFailure'>) {
  const [slide, setSlide] = useState(0);
  const keys = useMemo(() => Array.from({ length: doc.count }, (_, index) => String(index)), [doc.count]);
  return (
    <View style={[styles.fill, { backgroundColor }]}>
      <SwipePager
        keys={keys}
        index={slide}
        onIndex={(next) => {
          setSlide(next);
          onFocus(next);
        }}
        renderPage={(index, size) => (
          <DeckSlide uri={pageUris[index] ?? null} ratio={pageRatio(doc, index)} {...size} />
        )}
      />
      <PageCounter centred page={slide} count={doc.count} />
    </View>
  );
}

type DeckSlideProps = {
  /** Null while the image is loading, "" if it can't be loaded. */
  uri: string | null;
  ratio: number;
  width: number;
  height: number;
};

export const DeckSlide = memo(({ uri, ratio, width, height }: DeckSlideProps) => {
  // Margins of 12 points at the sides, and 24 above and below.
  const slideWidth = Math.max(1, Math.min(width - 24, (height - 48) * ratio));
  const card = { width: slideWidth, height: slideWidth / ratio };
  return (
    <View style={[styles.slide, { width, height }]}>
      <View style={[styles.card, card]}>
        {uri ? (
          <CachedChatImage uri={uri} resizeMode="contain" style={styles.picture} />
        ) : uri === '' ? (
          <NoSlidePicture color={NOTICE_COLOR} />
        ) : (
          <Spinner color="#8e8e93" />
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
