import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { EffortSlider } from '@/composer/model-picker/EffortSlider';
import { ModelPicker } from '@/composer/model-picker/ModelPicker';
import { MODEL_PICKER_COPY } from '@/composer/model-picker/modelPickerCopy';
import { CHAT_REASONING_EFFORTS, type ChatEffort } from '@/conversations/models/modelCatalogue';
import { Sample } from '@/ui/gallery/Sample';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** What opens from the place where people write. */
export function PickersSection() {
  return (
    <>
      <Models />
      <Efforts />
    </>
  );
}

function Models() {
  const { colors } = useTheme();
  const [choice, setChoice] = useState({ model: 'claude:claude-opus-5-5', effort: 'high' });
  const [ignited, setIgnited] = useState(0);
  const picker = {
    model: choice.model,
    reasoningEffort: choice.effort,
    onModeChange: (model: string, effort: ChatEffort) => setChoice({ model, effort }),
    onIgnite: () => setIgnited((times) => times + 1),
  };
  return (
    <Sample title="Model and effort: of the composer, wide, and of chats on other models">
      <View style={styles.row}>
        <ModelPicker {...picker} compact />
      </View>
      <View style={styles.row}>
        <ModelPicker {...picker} />
      </View>
      <View style={styles.row}>
        <ModelPicker {...picker} model="" compact />
        <ModelPicker {...picker} model="byok:k1:mistral-large-4" compact />
      </View>
      <Text style={{ color: colors.textDim }}>
        {choice.model}, {choice.effort}. Ignited: {ignited}
      </Text>
    </Sample>
  );
}

function Efforts() {
  const [effort, setEffort] = useState<ChatEffort>('ultra');
  const slider = {
    labels: MODEL_PICKER_COPY.en.efforts,
    label: 'Effort',
    onPreview: () => {},
    onCommit: setEffort,
  };
  return (
    <Sample title="Effort: six stops, and three">
      <EffortSlider {...slider} values={CHAT_REASONING_EFFORTS} value={effort} />
      <EffortSlider {...slider} values={['low', 'high', 'max']} value="high" />
    </Sample>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' } });
