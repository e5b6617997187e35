import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { modelDisplayName } from '@/conversations/models/chatModels';
import type { ChatEffort, ChatModelEntry } from '@/conversations/models/modelCatalogue';
import { keyboard } from '@/platform/screen/keyboard';
import { ModelBrand } from '@/render/steps/brands/ModelBrand';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { EffortName } from './EffortName';
import { EffortSlider } from './EffortSlider';
import { useModelPickerCopy } from './modelPickerCopy';

type EffortPageProps = {
  current: ChatModelEntry;
  effort: ChatEffort;
  onCommit: (effort: ChatEffort) => void;
  /** Goes back to the list of models. */
  onModels: () => void;
};

export function EffortPage({ current, effort, onCommit, onModels }: EffortPageProps) {
  const { colors } = useTheme();
  const { copy, language } = useModelPickerCopy();
  const [preview, setPreview] = useState(effort);
  const name = modelDisplayName(current, language);
  return (
    <>
      <Touchable
        accessibilityLabel={[copy.title, name, copy.efforts[preview]].join(' · ')}
        onPress={() => {
          keyboard.dismiss();
          onModels();
        }}
        style={({ pressed }) => [styles.model, pressed && { backgroundColor: colors.surfaceAlt }]}
      >
        <ModelBrand engine={current.engine} color={colors.text} size={18} />
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {name}
        </Text>
        <EffortName effort={preview} />
        <Ionicons name="chevron-down" size={14} color={colors.menuSecondary} />
      </Touchable>
      <EffortSlider
        values={current.efforts}
        value={effort}
        labels={copy.efforts}
        label={copy.effort}
        hint={preview === 'ultra' ? copy.ultra : undefined}
        onPreview={setPreview}
        onCommit={onCommit}
      />
    </>
  );
}

const styles = StyleSheet.create({
  model: {
    alignSelf: 'center',
    maxWidth: '100%',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    marginBottom: 6,
    borderRadius: radius.md,
  },
  name: { flexShrink: 1, fontSize: 16, fontWeight: '500' },
});
