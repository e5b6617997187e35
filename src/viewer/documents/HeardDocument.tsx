import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useScreenReader } from '@/platform/screen/screenReader';
import { unseenText } from '@/ui/text/HiddenText';
import { Text } from '@/ui/text/Text';
import type { ViewerPage } from '../screen/ViewerContent';
import { useDocumentWords } from '../text/useDocumentWords';

const isInBrowser = Platform.OS === 'web';
/** Browsers take 120 ms to lay these out. Phones hand no more than some hundred kilobytes to a screen reader. */
const MOST_LETTERS = isInBrowser ? 100_000 : 20_000;

type HeardDocumentProps = { page: Pick<ViewerPage, 'uri' | 'attempt'>; children: ReactNode };

/** Pages that are pictures: who hears them hears the words of the document. Browsers tell nobody who that is. */
export const HeardDocument = (props: HeardDocumentProps) =>
  useScreenReader() || isInBrowser ? <WithWords {...props} /> : props.children;

function WithWords({ page, children }: HeardDocumentProps) {
  const { uri, attempt } = page;
  const reading = useDocumentWords({ uri, attempt });
  const words = reading.status === 'ready' ? reading.content.trim().slice(0, MOST_LETTERS) : '';
  if (isInBrowser)
    return (
      <View style={styles.fill}>
        {words !== '' && <Text style={[unseenText, LINES]}>{words}</Text>}
        {children}
      </View>
    );
  return (
    <View accessible={words !== ''} accessibilityLabel={words || undefined} style={styles.fill}>
      {children}
    </View>
  );
}

const LINES: object = { whiteSpace: 'pre' };
const styles = StyleSheet.create({ fill: { flex: 1, alignSelf: 'stretch' } });
