import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type PagedDocument, pageRatio } from '@/files/pagedDocument';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AndroidPagedDocument } from './AndroidPagedDocument';
import { PageCounter } from './PageCounter';

export type PagesProps = {
  doc: PagedDocument;
  /** Local URIs of the page images: null while loading, "" if an image can't be loaded. */
  pageUris: readonly (string | null)[];
  backgroundColor: string;
  onFocus: (page: number) => void;
  onFailure: () => void;
};

export function AttachmentPages({ doc, pageUris, backgroundColor, onFocus, onFailure }: PagesProps) {
  const { colors } = useTheme();
  const [page, setPage] = useState(0);
  const ratios = useMemo(() => Array.from({ length: doc.count }, (_, index) => pageRatio(doc, index)), [doc]);
  return (
    <View style={styles.fill}>
      <AndroidPagedDocument
        pages={pageUris}
        ratios={ratios}
        backgroundColor={backgroundColor}
        borderColor={colors.border}
        page={page + 1}
        onPage={(number) => {
          if (number - 1 === page) return;
          setPage(number - 1);
          onFocus(number - 1);
        }}
        onFailure={onFailure}
      />
      <PageCounter page={page} count={doc.count} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
