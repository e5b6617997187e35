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
  const [attempt, setAttempt] = useState(0);
  const ratios = useMemo(() => Array.from({ length: doc.count }, (_, index) => pageRatio(doc, index)), [doc]);
  return (
    <View style={styles.fill}>
      <AndroidPagedDocument
        key={attempt}
        pages={pageUris}
        ratios={ratios}
        backgroundColor={backgroundColor}
        borderColor={colors.border}
        onPage={(number) => {
          if (number - 1 === page) return;
          setPage(number - 1);
          onFocus(number - 1);
        }}
        // Android ends web views when memory is short, so the first failure only loads the page again.
        onFailure={() => (attempt === 0 ? setAttempt(1) : onFailure())}
      />
      <PageCounter page={page} count={doc.count} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
