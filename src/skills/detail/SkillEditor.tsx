import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/api/api';
import type { Skill, SkillEdit } from '@/api/endpoints/work/skills';
import { session } from '@/api/session/session';
import { stableFileName } from '@/cache/stableFileName';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { record, text } from '@/lib/readers';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { useAttempt } from '@/ui/controls/useAttempt';
import { LineInput } from '@/ui/forms/LineInput';
import { WritingPage } from '@/ui/forms/WritingPage';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { sheetStyles } from '@/ui/sheets/SheetHeader';
import { Text, TextInput, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

const LONGEST = { name: 80, description: 300, instructions: 20_000 };

type SkillEditorProps = {
  visible: boolean;
  /** None for a new one. */
  skill?: Skill;
  onClose: () => void;
  onSaved: (skill: Skill) => void;
};

/** The form in which users write skills of their own. */
export function SkillEditor(props: SkillEditorProps) {
  const { visible, skill } = props;
  const ownerId = session.getUserId();
  const [opening, setOpening] = useState({ visible, count: 0 });
  if (opening.visible !== visible) setOpening({ visible, count: opening.count + (visible ? 1 : 0) });
  // A record that is read again meanwhile must not wipe out what is being written.
  return (
    ownerId && <Form key={`${ownerId} ${skill?.id ?? ''} ${opening.count}`} {...props} ownerId={ownerId} />
  );
}

const readEdit = record({ name: text, description: text, instructions: text });

const fieldsOf = (skill?: Skill): SkillEdit => ({
  name: skill?.name_zh || skill?.name_en || '',
  description: skill?.description_zh || skill?.description_en || '',
  instructions: skill?.instructions ?? '',
});

const trimmed = ({ name, description, instructions }: SkillEdit): SkillEdit => ({
  name: name.trim(),
  description: description.trim(),
  instructions: instructions.trim(),
});

function Form({ visible, skill, ownerId, onClose, onSaved }: SkillEditorProps & { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const first = useRef<TextInputHandle>(null);
  const isSaved = useRef(false);
  const [asks, setAsks] = useState(false);
  const { busy, error, attempt } = useAttempt(() => t(skill ? 'skills.saveFailed' : 'skills.createFailed'));

  const [before] = useState(() => JSON.stringify(fieldsOf(skill)));
  // The system may end the app while its user looks something up elsewhere.
  const [kept, keep] = useKeptText(`skill:${skill?.id ?? 'new'}:${stableFileName(before)}`);
  const fields = readEdit(parseJson(kept ?? before)) ?? fieldsOf(skill);
  const change = (part: Partial<SkillEdit>) => keep(JSON.stringify({ ...fields, ...part }));
  const isChanged = kept !== null && kept !== before;
  const edit = trimmed(fields);

  const leave = () => {
    keep(null);
    onClose();
  };
  const close = () => (isChanged ? setAsks(true) : leave());

  async function save() {
    if (isSaved.current) return;
    await attempt(async () => {
      const answer = skill
        ? await api.updateSkill(skill.id, edit, { ownerId })
        : await api.createSkill(edit, { ownerId });
      if (skill && answer.id !== skill.id) throw new Error('Another skill was saved');
      isSaved.current = true;
      keep(null);
      onSaved(answer);
    });
  }

  const common = { editable: !busy, placeholderTextColor: colors.textFaint };
  const line = [sheetStyles.lineRow, { borderBottomColor: colors.border }];
  return (
    <>
      <WritingPage
        visible={visible}
        title={t(skill ? 'skills.edit' : 'skills.newSkill')}
        save={{
          label: t(error ? 'common.retry' : 'common.save'),
          busy,
          disabled: !edit.name || !edit.instructions,
          onPress: () => void save(),
        }}
        onCancel={close}
        firstField={first}
      >
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.form, { paddingBottom: bottom + 24 }]}
        >
          <ErrorLine text={error} style={styles.error} />
          <LineInput
            {...common}
            ref={first}
            value={fields.name}
            onChangeText={(name) => change({ name })}
            maxLength={LONGEST.name}
            placeholder={t('skills.name')}
            accessibilityLabel={t('skills.name')}
            style={line}
          />
          <LineInput
            {...common}
            value={fields.description}
            onChangeText={(description) => change({ description })}
            maxLength={LONGEST.description}
            placeholder={t('skills.description')}
            accessibilityLabel={t('skills.description')}
            style={line}
          />
          <Text style={[sheetStyles.hint, styles.hint, { color: colors.textDim }]}>
            {t('skills.instructionsHint')}
          </Text>
          <TextInput
            {...common}
            multiline
            value={fields.instructions}
            onChangeText={(instructions) => change({ instructions })}
            maxLength={LONGEST.instructions}
            placeholder={t('skills.instructions')}
            accessibilityLabel={t('skills.instructions')}
            style={[sheetStyles.body, styles.instructions, { color: colors.text }]}
          />
        </ScrollView>
      </WritingPage>
      <ConfirmSheet
        visible={asks}
        title={t('profile.discardTitle')}
        confirmLabel={t('profile.discard')}
        onConfirm={leave}
        onClose={() => setAsks(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  form: { flexGrow: 1 },
  error: { marginHorizontal: 20 },
  hint: { paddingTop: 14, paddingBottom: 0 },
  instructions: { flexGrow: 1, minHeight: 260, outlineWidth: 0 },
});
