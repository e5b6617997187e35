import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function CodeBlock({ code, lang = '' }: { code: string; lang?: string }) {
  const { scheme } = useTheme();
  const look = scheme === 'dark' ? dark : light;
  return (
    <View style={[styles.block, look.block]}>
      <View style={[styles.header, look.header]}>
        <Text style={[styles.label, look.label]}>{lang}</Text>
      </View>
      <ScrollView horizontal>
        <Text selectable style={[styles.code, look.code]}>
          {code.replace(/\n$/, '')}
        </Text>
      </ScrollView>
    </View>
  );
}

const light = StyleSheet.create({
  block: { backgroundColor: '#F9F9F9', borderColor: '#E0E0E2' },
  header: { backgroundColor: '#ECECEC' },
  label: { color: '#5D5D5D' },
  code: { color: '#1F1F1F' },
});

const dark = StyleSheet.create({
  block: { backgroundColor: '#0D0D0D', borderColor: 'rgba(255,255,255,0.12)' },
  header: { backgroundColor: '#2A2A2A' },
  label: { color: '#B4B4B4' },
  code: { color: '#D4D4D4' },
});

const styles = StyleSheet.create({
  block: { borderWidth: StyleSheet.hairlineWidth, borderRadius: 8, overflow: 'hidden', marginVertical: 8 },
  header: { flexDirection: 'row', paddingHorizontal: 10, paddingVertical: 6 },
  label: { fontSize: 12, lineHeight: 16 },
  code: { fontFamily: 'monospace', fontSize: 13, lineHeight: 18, padding: 10 },
});
