import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ChoiceRow } from '@/ui/forms/FormSelect';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { useCardList } from '@/ui/sheets/useCardList';

const HOURS = Array.from({ length: 24 }, (_, hour) => `${hour}:00`);

export function CardListSample({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const frame = useSheetFrame(420);
  const [chosen, setChosen] = useState('17:00');
  const { rowLayout, maxHeight, ...list } = useCardList(visible, 48, chosen);
  return (
    <DialogCard visible={visible} onClose={onClose} frame={frame} label="Hour">
      <ScrollView {...list} style={[styles.list, { maxHeight }]}>
        {HOURS.map((hour) => (
          <View key={hour} onLayout={rowLayout(hour)}>
            <ChoiceRow
              label={hour}
              selected={hour === chosen}
              onPress={() => {
                setChosen(hour);
                onClose();
              }}
            />
          </View>
        ))}
      </ScrollView>
    </DialogCard>
  );
}

const styles = StyleSheet.create({ list: { flexGrow: 0 } });
