import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/api/api';
import type { Skill, SkillEdit } from '@/api/endpoints/work/skills';
import { isNotFound } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { EditConflictSheet } from '@/composer/drafts/EditConflict';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { record, text } from '@/lib/readers';
import { HeaderError } from '@/ui/controls/ErrorLine';
import { useAttempt } from '@/ui/controls/useAttempt';
import { MAX_FIELD_HEIGHT } from '@/ui/forms/formStyles';
import { LineInput } from '@/ui/forms/LineInput';
import { WritingPage } from '@/ui/forms/WritingPage';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { sheetStyles } from '@/ui/sheets/SheetHeader';
import { Text, TextInput, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

const MAX_LENGTH = { name: 80, description: 300, instructions: 20_000 };

type SkillEditorProps = {
  visible: boolean;
  skill?: Skill;
  onClose: () => void;
  onSaved: (skill: Skill) => void;
};

export function SkillEditor(props: SkillEditorProps) {
  const { visible, skill } = props;
  const ownerId = session.getUserId();
  const [openings, setOpenings] = useState({ visible, count: 0 });
  if (openings.visible !== visible) setOpenings({ visible, count: openings.count + (visible ? 1 : 0) });
  // Each opening starts a new form, but a reloaded skill doesn't reset it.
  return (
    ownerId && <Form key={`${ownerId} ${skill?.id ?? ''} ${openings.count}`} {...props} ownerId={ownerId} />
  );
}

const FIELDS = ['name', 'description', 'instructions'] as const;
/** `original`: the saved instructions on which the user's text is based. */
const readEdit = record(
  {},
  {
    name: text,
    description: text,
    instructions: text,
    original: text,
  },
);

const fieldsOf = (skill?: Skill): SkillEdit => ({
  name: skill?.name_zh || skill?.name_en || '',
  description: skill?.description_zh || skill?.description_en || '',
  instructions: skill?.instructions ?? '',
});

function changesOf(storedEdit: ReturnType<typeof readEdit>, skill?: Skill): Partial<SkillEdit> {
  const savedFields = fieldsOf(skill);
  return Object.fromEntries(
    FIELDS.flatMap((field) => {
      const value = storedEdit?.[field];
      return typeof value !== 'string' || value === savedFields[field] ? [] : [[field, value]];
    }),
  );
}

const trimmed = ({ name, description, instructions }: SkillEdit): SkillEdit => ({
  name: name.trim(),
  description: description.trim(),
  instructions: instructions.trim(),
});

function Form({ visible, skill, ownerId, onClose, onSaved }: SkillEditorProps & { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const nameField = useRef<TextInputHandle>(null);
  const isSaved = useRef(false);
  /** If the response to these instructions was lost, the server may already have saved them. */
  const sentInstructions = useRef<string>(undefined);
  const [isConfirmingDiscard, setConfirmingDiscard] = useState(false);
  /**
   * Instructions that another device has saved in the meantime; set until the user chooses one of the two
   * versions.
   */
  const [otherInstructions, setOtherInstructions] = useState<string | null>(null);
  const { busy, error, attempt } = useAttempt((failure) => {
    if (isNotFound(failure)) return t('errors.notFound');
    return t(skill ? 'skills.saveFailed' : 'skills.createFailed');
  });

  const [storedDraft, storeDraft] = useKeptText(`skill:${skill?.id ?? 'new'}`);
  const storedEdit = readEdit(parseJson(storedDraft ?? ''));
  const changes = changesOf(storedEdit, skill);
  const isChanged = Object.keys(changes).length > 0;
  const fields = { ...fieldsOf(skill), ...changes };
  const original = changes.instructions === undefined ? skill?.instructions : storedEdit?.original;
  const changeFields = (part: Partial<SkillEdit>, basedOn = original) =>
    storeDraft(JSON.stringify({ ...changes, ...part, original: basedOn }));
  const { name, instructions } = trimmed(fields);

  const leave = () => {
    storeDraft(null);
    onClose();
  };
  const close = () => (isChanged ? setConfirmingDiscard(true) : leave());

  async function save(replacesOther = false) {
    if (isSaved.current) return;
    await attempt(async () => {
      // The server needs all fields. Those that the user hasn't changed come from the newest copy, because
      // another device may have changed them.
      const latest = skill && (await api.getSkill(skill.id, { ownerId }));
      const edit = trimmed({ ...fieldsOf(latest), ...changes });
      const savedInstructions = latest?.instructions?.trim() ?? '';
      const expectedInstructions = [original?.trim(), edit.instructions, sentInstructions.current];
      const hasConflict = skill && original != null && !expectedInstructions.includes(savedInstructions);
      if (hasConflict && !replacesOther) return setOtherInstructions(savedInstructions);
      sentInstructions.current = edit.instructions;
      const answer = skill
        ? await api.updateSkill(skill.id, edit, { ownerId })
        : await api.createSkill(edit, { ownerId });
      if (skill && answer.id !== skill.id) throw new Error('Another skill was saved');
      isSaved.current = true;
      storeDraft(null);
      onSaved(answer);
    });
  }

  const joined = `${otherInstructions}\n\n${fields.instructions}`;
  const join = () => changeFields({ instructions: joined }, otherInstructions ?? '');

  const inputProps = { editable: !busy, placeholderTextColor: colors.textFaint };
  return (
    <>
      <WritingPage
        visible={visible}
        title={t(skill ? 'skills.edit' : 'skills.newSkill')}
        save={{
          label: t(error ? 'common.retry' : 'common.save'),
          busy,
          disabled: !name || !instructions,
          onPress: () => void save(),
        }}
        onCancel={close}
        firstField={nameField}
      >
        <HeaderError text={error} />
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.form, { paddingBottom: bottom + 24 }]}
        >
          <LineInput
            {...inputProps}
            ref={nameField}
            value={fields.name}
            onChangeText={(name) => changeFields({ name })}
            maxLength={MAX_LENGTH.name}
            placeholder={t('skills.name')}
            accessibilityLabel={t('skills.name')}
            underlined
          />
          <LineInput
            {...inputProps}
            value={fields.description}
            onChangeText={(description) => changeFields({ description })}
            maxLength={MAX_LENGTH.description}
            placeholder={t('skills.description')}
            accessibilityLabel={t('skills.description')}
            underlined
          />
          <Text style={[sheetStyles.hint, styles.hint, { color: colors.textDim }]}>
            {t('skills.instructionsHint')}
          </Text>
          <TextInput
            {...inputProps}
            multiline
            value={fields.instructions}
            onChangeText={(instructions) => changeFields({ instructions })}
            maxLength={MAX_LENGTH.instructions}
            placeholder={t('skills.instructions')}
            accessibilityLabel={t('skills.instructions')}
            style={[sheetStyles.body, styles.instructions, { color: colors.text }]}
          />
        </ScrollView>
      </WritingPage>
      <DiscardSheet
        visible={isConfirmingDiscard}
        onDiscard={leave}
        onClose={() => setConfirmingDiscard(false)}
      />
      <EditConflictSheet
        visible={otherInstructions !== null}
        onJoin={joined.length > MAX_LENGTH.instructions ? null : join}
        onReplace={() => void save(true)}
        onClose={() => setOtherInstructions(null)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  form: { flexGrow: 1 },
  hint: { paddingTop: 14, paddingBottom: 0 },
  // Fills the page. Longer texts scroll inside.
  instructions: { flexGrow: 1, height: MAX_FIELD_HEIGHT, outlineWidth: 0 },
});
