import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useScreenReader } from '@/platform/screen/screenReader';
import type { ViewerPage } from '../screen/ViewerContent';
import { useDocumentText } from '../text/useDocumentText';

/** Android limits the text for screen readers to some hundred kilobytes. */
const LONGEST_LABEL = 20_000;

type AccessibleDocumentProps = { page: Pick<ViewerPage, 'uri' | 'attempt'>; children: ReactNode };

/** The pages are images, so screen readers get the text of the document instead. */
export const AccessibleDocument = (props: AccessibleDocumentProps) =>
  useScreenReader() ? <WithWords {...props} /> : props.children;

function WithWords({ page: { uri, attempt }, children }: AccessibleDocumentProps) {
  const reading = useDocumentText({ uri, attempt });
  const words = reading.status === 'ready' ? reading.content.trim().slice(0, LONGEST_LABEL) : '';
  return (
    <View accessible={words !== ''} accessibilityLabel={words || undefined} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
