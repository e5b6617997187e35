import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type PagedDocument, pageRatio } from '@/files/pagedDocument';
import { AndroidPagedDocument } from './AndroidPagedDocument';
import { PageCounter } from './PageCounter';

export type PagesProps = {
  doc: PagedDocument;
  /** Local addresses of the pictures: null until one is there, "" for one that can't be had. */
  local: readonly (string | null)[];
  backgroundColor: string;
  /** Another page is looked at, counted from 0. */
  onFocus: (page: number) => void;
  /** The pages can't be shown, though they are here. */
  onFailure: () => void;
};

/** A document to scroll through. */
export function AttachmentPages({ doc, local, backgroundColor, onFocus, onFailure }: PagesProps) {
  const [page, setPage] = useState(0);
  const [attempt, setAttempt] = useState(0);
  const ratios = useMemo(() => Array.from({ length: doc.count }, (_, index) => pageRatio(doc, index)), [doc]);
  return (
    <View style={styles.fill}>
      <AndroidPagedDocument
        key={attempt}
        pages={local}
        ratios={ratios}
        backgroundColor={backgroundColor}
        onPage={(number) => {
          if (number - 1 === page) return;
          setPage(number - 1);
          onFocus(number - 1);
        }}
        // Phones that are short of memory end web views: once is no reason to give up.
        onFailure={() => (attempt === 0 ? setAttempt(1) : onFailure())}
      />
      <PageCounter page={page} count={doc.count} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
