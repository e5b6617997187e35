import { StyleSheet } from 'react-native';
import { ULTRA_COLORS } from '@/composer/controls/ultraColors';
import type { ChatEffort } from '@/conversations/models/modelCatalogue';
import { copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MODEL_PICKER_COPY } from './modelPickerCopy';

export function useModelPickerCopy() {
  const language = copyLang(useUiLanguage());
  return { language, copy: MODEL_PICKER_COPY[language] };
}

export function EffortName({ effort }: { effort: ChatEffort }) {
  const { colors, scheme } = useTheme();
  const { copy } = useModelPickerCopy();
  const color = effort === 'ultra' ? ULTRA_COLORS[scheme].label : colors.menuSecondary;
  return (
    <Text numberOfLines={1} style={[styles.effort, { color }]}>
      {copy.efforts[effort]}
    </Text>
  );
}

const styles = StyleSheet.create({ effort: { flexShrink: 0, maxWidth: '45%', fontSize: 15 } });
