import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useScreenReader } from '@/platform/screen/screenReader';
import type { ViewerPage } from '../screen/ViewerContent';
import { useDocumentText } from '../text/useDocumentText';

/** Android limits the text for screen readers to some hundred kilobytes. */
const MAX_LABEL_LENGTH = 20_000;

type AccessibleDocumentProps = { page: Pick<ViewerPage, 'uri' | 'attempt'>; children: ReactNode };

/** The pages are images, so screen readers get the text of the document instead. */
export const AccessibleDocument = (props: AccessibleDocumentProps) =>
  useScreenReader() ? <WithDocumentText {...props} /> : props.children;

function WithDocumentText({ page: { uri, attempt }, children }: AccessibleDocumentProps) {
  const reading = useDocumentText({ uri, attempt });
  const text = reading.status === 'ready' ? reading.content.trim().slice(0, MAX_LABEL_LENGTH) : '';
  return (
    <View accessible={text !== ''} accessibilityLabel={text || undefined} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
