import { ScrollView, StyleSheet, View } from 'react-native';
import { modelKeysCopy } from '@/conversations/model-keys/modelKeysCopy';
import { chatModels } from '@/conversations/models/chatModels';
import type { ChatEffort, ChatModelEntry } from '@/conversations/models/modelCatalogue';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useCardList } from '@/ui/sheets/useCardList';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { EffortName } from './EffortName';
import { ModelRowButton, ROW_HEIGHT } from './ModelRowButton';
import { useModelPickerCopy } from './modelPickerCopy';
import { catalogueRows, type ModelRow, ownKeyRows } from './modelRows';
import type { ModelOffer } from './useModelOffer';

type ModelsPageProps = {
  offer: ModelOffer;
  current: ChatModelEntry;
  effort: ChatEffort;
  onPick: (model: string) => void;
  /** Opens the page on which the effort is chosen. */
  onEffort: () => void;
};

export function ModelsPage({ offer, current, effort, onPick, onEffort }: ModelsPageProps) {
  const { colors } = useTheme();
  const { copy, language } = useModelPickerCopy();
  const catalogueModels = catalogueRows(chatModels(), offer.prices, language);
  const modelsOfOwnKeys = ownKeyRows(offer.keys, language);
  const isListed = [...catalogueModels, ...modelsOfOwnKeys].some(({ value }) => value === current.value);
  const selectedKey = isListed ? current.value : '';
  // This page is mounted only while its card is open.
  const { rowLayout, maxHeight, ...list } = useCardList(true, ROW_HEIGHT, selectedKey);

  const renderRows = (rows: readonly ModelRow[]) =>
    rows.map((row, index) => (
      <View key={row.value} onLayout={rowLayout(row.value)}>
        <ModelRowButton
          row={row}
          first={index === 0}
          checked={row.value === current.value}
          onPress={() => onPick(row.value)}
        />
      </View>
    ));

  return (
    <>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {copy.title}
      </Text>
      <ScrollView
        {...list}
        {...arrowKeys}
        accessibilityRole="radiogroup"
        accessibilityLabel={copy.title}
        overScrollMode="never"
        style={[styles.list, { maxHeight, backgroundColor: colors.bg }]}
      >
        {renderRows(catalogueModels)}
        {modelsOfOwnKeys.length > 0 && (
          <Text
            accessibilityRole="header"
            style={[styles.group, { color: colors.menuSecondary, borderTopColor: colors.border }]}
          >
            {modelKeysCopy(language).menuGroup}
          </Text>
        )}
        {renderRows(modelsOfOwnKeys)}
      </ScrollView>
      {offer.mainland && <Text style={[styles.note, { color: colors.textDim }]}>{copy.region}</Text>}
      {catalogueModels.some(({ price }) => price) && (
        <Text style={[styles.note, { color: colors.textDim }]}>{copy.prices}</Text>
      )}
      {current.efforts.length > 1 && (
        <Touchable
          onPress={onEffort}
          style={({ pressed }) => [
            styles.effort,
            { backgroundColor: pressed ? colors.surfaceAlt : colors.bg },
          ]}
        >
          <Ionicons name="timer-outline" size={18} color={colors.text} />
          <Text style={[styles.effortName, { color: colors.text }]}>{copy.effort}</Text>
          <EffortName effort={effort} />
          <Ionicons name="chevron-forward" size={16} color={colors.menuSecondary} />
        </Touchable>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  title: { paddingBottom: 12, fontSize: 17, lineHeight: 23, fontWeight: '600', textAlign: 'center' },
  list: { flexGrow: 0, flexShrink: 1, borderRadius: radius.md, outlineStyle: 'solid', outlineWidth: 0 },
  group: {
    paddingHorizontal: 14,
    paddingTop: 12,
    paddingBottom: 4,
    borderTopWidth: StyleSheet.hairlineWidth,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '600',
  },
  note: { marginTop: 8, paddingHorizontal: 14, fontSize: 12, lineHeight: 16 },
  effort: {
    marginTop: 10,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 14,
    paddingRight: 12,
    borderRadius: radius.md,
  },
  effortName: { flex: 1, fontSize: 16 },
});
