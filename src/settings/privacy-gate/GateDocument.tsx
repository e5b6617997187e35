/*
 * Shows a legal document in a modal with a title bar and a close button. The parent holds the
 * document: a value opens the modal and null closes it. Closing and changes of document reported
 * by the page both go through onChange, so the title and the page can't differ.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { LegalDocument } from '@/settings/legal-pages/legalPages';
import { SitePage } from '@/settings/legal-pages/SitePage';
import { Touchable } from '@/ui/controls/Touchable';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cnStoreDocUrl } from './storedConsent';
import { useGateTexts } from './useGateTexts';

type GateDocumentProps = { doc: LegalDocument | null; onChange: (doc: LegalDocument | null) => void };

/** Fills the screen by itself, because the app's own pages aren't mounted yet. */
export function GateDocument({ doc, onChange }: GateDocumentProps) {
  const texts = useGateTexts();
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  // Serves both the close button and the system's own request to close, such as Android's back
  // button.
  const close = () => onChange(null);
  // The content needs a document, because its id picks both the title and the address. The safe
  // area is added by hand to keep the bar and the page clear of the screen's edges.
  return (
    <StableModal visible={doc !== null} animationType="slide" onRequestClose={close}>
      {doc && (
        <View style={[styles.page, { backgroundColor: colors.bg, paddingTop: top, paddingBottom: bottom }]}>
          <View style={styles.bar}>
            <Text accessibilityRole="header" numberOfLines={1} style={[styles.title, { color: colors.text }]}>
              {texts[doc]}
            </Text>
            <Touchable onPress={close} hitSlop={8} style={styles.close}>
              <Text style={[styles.closeLabel, { color: colors.accent }]}>{texts.close}</Text>
            </Touchable>
          </View>
          <SitePage url={cnStoreDocUrl(doc)} page={doc} onDocument={onChange} />
        </View>
      )}
    </StableModal>
  );
}

/**
 * The title takes the width that the close button leaves and is cut to one line, so a long title
 * can't push the button out.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  title: { flex: 1, fontSize: 17, fontWeight: '600' },
  close: { minHeight: 44, justifyContent: 'center' },
  closeLabel: { fontSize: 16 },
});
