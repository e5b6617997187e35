import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { session } from '@/api/session/session';
import { AddToChatSheet } from '@/composer/add-sheet/AddToChatSheet';
import { AccessButton } from '@/composer/add-sheet/ComposerMediaGrid';
import { LibraryGrid, LibraryStrip, StripSkeleton } from '@/composer/add-sheet/LibraryTiles';
import type { PickerKind } from '@/composer/at-menu/atMenu';
import { pickDocuments, pickImageFromCamera, pickImagesFromLibrary } from '@/composer/attachments/pickers';
import { EffortSlider } from '@/composer/model-picker/EffortSlider';
import { ModelPicker } from '@/composer/model-picker/ModelPicker';
import { MODEL_PICKER_COPY } from '@/composer/model-picker/modelPickerCopy';
import { ComposerPickerSheet } from '@/composer/picker-sheet/ComposerPickerSheet';
import { CHAT_REASONING_EFFORTS, type ChatEffort } from '@/conversations/models/modelCatalogue';
import type { PickedFile } from '@/files/pickedFile';
import { BotScopeSheet } from '@/skills/bots/BotScopeSheet';
import { SkillEditor } from '@/skills/detail/SkillEditor';
import { connectorListQuery, skillListQuery } from '@/skills/skillQueries';
import { PillButton } from '@/ui/controls/PillButton';
import { OpenSheetButton } from '@/ui/gallery/OpenSheetButton';
import { Sample } from '@/ui/gallery/Sample';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AtMenuSample, AtMenuStates } from './AtMenuSample';

export function PickersSection() {
  return (
    <>
      <Models />
      <Efforts />
      <AtMenuAndPickers />
      <AtMenuStates />
      <SkillAndBotEditors />
      <AddSheet />
      <PhotoStrip />
    </>
  );
}

const nothing = () => {};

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

function AtMenuAndPickers() {
  const ownerId = session.getUserId() ?? '';
  const skills = useQuery(skillListQuery(ownerId));
  const connectors = useQuery(connectorListQuery(ownerId));
  const [open, setOpen] = useState<PickerKind | null>(null);
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const toggle = ({ id }: { id: string }) =>
    setChosen((current) =>
      current.includes(id) ? current.filter((other) => other !== id) : [...current, id],
    );
  const host = { selectedIds: chosen, onClose: () => setOpen(null), onSkill: toggle, onSource: toggle };
  return (
    <>
      <AtMenuSample onOpenPicker={setOpen} />
      <Sample title="The full lists" row>
        <PillButton label="All skills" onPress={() => setOpen('skills')} />
        <PillButton label="All connectors" onPress={() => setOpen('connectors')} />
      </Sample>
      <ComposerPickerSheet
        {...host}
        kind="skills"
        visible={open === 'skills'}
        skills={skills.data?.skills ?? []}
        categories={skills.data?.categories ?? []}
        loading={skills.isLoading}
        error={skills.isError}
        onRetry={() => void skills.refetch()}
      />
      <ComposerPickerSheet
        {...host}
        kind="connectors"
        visible={open === 'connectors'}
        sources={connectors.data?.platforms ?? []}
        loading={connectors.isLoading}
        error={connectors.isError}
        onRetry={() => void connectors.refetch()}
      />
    </>
  );
}

const BOT = { id: 'scout', connector_ids: ['retired'], connectors: [{ id: 'retired', name: 'Retired' }] };

function SkillAndBotEditors() {
  const [open, setOpen] = useState<'connectors' | 'project' | 'skill' | null>(null);
  const close = () => setOpen(null);
  return (
    <Sample title="A new skill, and what an assistant may use" row>
      <PillButton label="New skill" onPress={() => setOpen('skill')} />
      <PillButton label="Its connectors" onPress={() => setOpen('connectors')} />
      <PillButton label="Its project" onPress={() => setOpen('project')} />
      <SkillEditor visible={open === 'skill'} onClose={close} onSaved={close} />
      {(open === 'connectors' || open === 'project') && (
        <BotScopeSheet bot={BOT} scope={open} onClose={close} onSave={async () => {}} />
      )}
    </Sample>
  );
}

function AddSheet() {
  const [files, setFiles] = useState<readonly PickedFile[]>([]);
  const add = (more: readonly PickedFile[]) => {
    setFiles((current) => [...current, ...more]);
    return more.length > 0;
  };
  const host = {
    selectedIds: files.flatMap(({ mediaLibraryId = [] }) => mediaLibraryId),
    selectedCount: files.length,
    onAdd: (file: PickedFile) => add([file]),
    onRemove: (id: string) =>
      setFiles((current) => current.filter(({ mediaLibraryId }) => mediaLibraryId !== id)),
    onLimit: nothing,
    onError: nothing,
    onCamera: async () => add([await pickImageFromCamera()].flatMap((file) => file ?? [])),
    onAllPhotos: async () => add(await pickImagesFromLibrary({ includeVideos: true })),
    onFiles: async () => add(await pickDocuments()),
  };
  return (
    <Sample title="What the + of a composer offers: in a chat, and in a room" row>
      <OpenSheetButton label="Add to chat">
        {(sheet) => (
          <AddToChatSheet
            {...sheet}
            {...host}
            onVoiceCall={nothing}
            onVideoCall={nothing}
            onSkills={nothing}
            skillLabel="Slides"
            onConnectors={nothing}
            connectorsCount={2}
          />
        )}
      </OpenSheetButton>
      <OpenSheetButton label="Add to room">
        {(sheet) => (
          <AddToChatSheet
            {...sheet}
            {...host}
            includeVideos={false}
            onGift={{ label: 'Gift credits', onPress: nothing }}
          />
        )}
      </OpenSheetButton>
    </Sample>
  );
}

const PHOTOS = Array.from({ length: 20 }, (_, index) => ({
  id: String(index),
  kind: index % 5 === 2 ? ('video' as const) : ('photo' as const),
  name: `IMG_${index}.jpg`,
  uri:
    index === 4
      ? 'gone'
      : `data:image/svg+xml,${encodeURIComponent(
          `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><rect width="60" height="60" fill="hsl(${index * 40},45%,55%)"/><circle cx="22" cy="24" r="9" fill="#fff8"/></svg>`,
        )}`,
  durationSec: index % 5 === 2 ? 59.6 : 0,
}));

function PhotoStrip() {
  const strip = { selectedCount: 2, maxSelected: 8, onAdd: nothing, onRemove: nothing, onLimit: nothing };
  return (
    <Sample title="Recent photos: chosen ones, a lost one, a video; waiting; not allowed">
      <View style={styles.strips}>
        <LibraryStrip {...strip} items={PHOTOS} selectedIds={['3', '0']} onError={nothing} />
        <LibraryGrid {...strip} items={PHOTOS} selectedIds={['3', '0']} onError={nothing} />
        <StripSkeleton />
        <AccessButton canAsk onPress={nothing} />
        <AccessButton canAsk={false} onPress={nothing} />
      </View>
    </Sample>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  strips: { gap: 12, marginHorizontal: -16 },
});
