import { StyleSheet } from 'react-native';
import type { ChatEffort, ChatModelEntry } from '@/conversations/models/modelCatalogue';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { EffortPage } from './EffortPage';
import { ModelsPage } from './ModelsPage';
import type { ModelOffer } from './useModelOffer';

type ModelSheetProps = {
  page: 'closed' | 'models' | 'effort';
  offer: ModelOffer;
  current: ChatModelEntry;
  effort: ChatEffort;
  onPage: (page: 'models' | 'effort') => void;
  onClose: () => void;
  onPickModel: (value: string) => void;
  onCommitEffort: (effort: ChatEffort) => void;
};

export function ModelSheet({
  page,
  offer,
  current,
  effort,
  onPage,
  onClose,
  onPickModel,
  onCommitEffort,
}: ModelSheetProps) {
  const frame = useSheetFrame(440);
  return (
    <DialogCard
      visible={page !== 'closed'}
      onClose={onClose}
      frame={frame}
      followsKeyboard={false}
      style={page === 'effort' ? styles.effort : styles.models}
    >
      {page === 'models' && (
        <ModelsPage
          offer={offer}
          current={current}
          effort={effort}
          onPick={onPickModel}
          onEffort={() => onPage('effort')}
        />
      )}
      {page === 'effort' && (
        <EffortPage
          key={current.value}
          current={current}
          effort={effort}
          onCommit={onCommitEffort}
          onModels={() => onPage('models')}
        />
      )}
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  models: { paddingTop: 18, paddingHorizontal: 10, paddingBottom: 10 },
  effort: { paddingTop: 8, paddingHorizontal: 10, paddingBottom: 6 },
});
