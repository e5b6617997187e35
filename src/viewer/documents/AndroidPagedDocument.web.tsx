import { useRef } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  StyleSheet,
  View,
} from 'react-native';
import { useDisplayUri } from '@/platform/pictures/useDisplayUri';
import { useColumn } from '@/ui/layout/contentColumn';
import { PAGE_GAP } from '../viewerLimits';
import type { PagedDocumentProps } from './AndroidPagedDocument';

export type { PagedDocumentProps } from './AndroidPagedDocument';

const MAX_PAGE_WIDTH = 900;

/** A plain list is enough: browsers can zoom by themselves. */
export function AndroidPagedDocument({
  pages,
  ratios,
  backgroundColor,
  borderColor,
  onPage,
}: PagedDocumentProps) {
  const column = useColumn(MAX_PAGE_WIDTH);
  const pageEnds = useRef<number[]>([]);

  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const middle = nativeEvent.contentOffset.y + nativeEvent.layoutMeasurement.height / 2;
    const page = pageEnds.current.findIndex((end) => middle < end);
    onPage(page === -1 ? ratios.length : page + 1);
  };
  return (
    <ScrollView
      tabIndex={0}
      style={[styles.fill, { backgroundColor }]}
      onScroll={handleScroll}
      scrollEventThrottle={50}
    >
      <View style={[column, styles.pages]}>
        {ratios.map((ratio, index) => (
          <View
            key={String(index)}
            onLayout={({ nativeEvent: { layout } }) => {
              pageEnds.current[index] = layout.y + layout.height + PAGE_GAP;
            }}
            style={[styles.page, { aspectRatio: ratio, boxShadow: `0 0 0 1px ${borderColor}` }]}
          >
            <PagePicture uri={pages[index] ?? ''} />
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

function PagePicture({ uri }: { uri: string }) {
  const address = useDisplayUri(uri);
  return address ? <img src={address} alt="" style={{ width: '100%', height: '100%' }} /> : null;
}

const styles = StyleSheet.create({
  fill: { flex: 1, alignSelf: 'stretch' },
  pages: { paddingTop: PAGE_GAP, paddingHorizontal: PAGE_GAP },
  page: { width: '100%', marginBottom: PAGE_GAP, backgroundColor: '#fff' },
});
