import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { FormField } from '@/ui/forms/FormField';
import { ChoiceRow, FormSelect } from '@/ui/forms/FormSelect';
import { FormSheet } from '@/ui/forms/FormSheet';
import { LineInput } from '@/ui/forms/LineInput';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { OpenSheetButton } from './OpenSheetButton';
import { Sample } from './Sample';

export function FormsSection() {
  const { t } = useTranslation();
  const { font, ui } = useTheme();
  const [name, setName] = useState('');
  const [shown, setShown] = useState(true);
  const [place, setPlace] = useState(t('tabs.files'));
  const [choosing, setChoosing] = useState(false);

  const fields = (
    <>
      <FormField
        label={t('common.rename')}
        value={name}
        onChange={setName}
        maxLength={40}
        placeholder="Atlas"
      />
      <FormSelect label={t('common.search')} value={place} onPress={() => setChoosing(true)} />
      <FormField label={t('common.more')} value={name} onChange={setName} multiline />
    </>
  );
  const choices = [t('tabs.files'), t('tabs.messages'), t('tabs.community')].map((choice) => (
    <ChoiceRow
      key={choice}
      label={choice}
      detail={t('app.updateBrowserHint')}
      selected={choice === place}
      onPress={() => {
        setPlace(choice);
        setChoosing(false);
      }}
    />
  ));

  return (
    <>
      <Sample title="FormSheet" row>
        <OpenSheetButton label="card">
          {({ visible, onClose }) => (
            <FormSheet
              visible={visible}
              title={t('common.rename')}
              onClose={onClose}
              onSave={onClose}
              valid={name.trim() !== ''}
            >
              {choosing ? choices : fields}
            </FormSheet>
          )}
        </OpenSheetButton>
        <OpenSheetButton label="failed">
          {(form) => (
            <FormSheet {...form} title={t('common.rename')} error={t('errors.network')}>
              {fields}
            </FormSheet>
          )}
        </OpenSheetButton>
        <OpenSheetButton label="page">
          {(form) => (
            <FormSheet
              {...form}
              title={t('common.rename')}
              onSave={form.onClose}
              onDelete={form.onClose}
              fullScreen
            >
              {fields}
            </FormSheet>
          )}
        </OpenSheetButton>
      </Sample>
      <Sample title="FormField, FormSelect, ChoiceRow">
        {fields}
        <FormSelect inline label={t('common.search')} value={place} onPress={() => setChoosing(true)} />
        {choices}
        <ChoiceRow label={t('common.none')} disabled onPress={() => {}} />
      </Sample>
      <Sample title="LineInput">
        <LineInput
          style={[ui.input, styles.line]}
          accessibilityLabel={t('common.me')}
          value={name}
          onChangeText={setName}
          secureTextEntry={!shown}
          leading={<Text style={font.body}>+86</Text>}
          trailing={<AppSwitch accessibilityLabel={t('auth.show')} value={shown} onValueChange={setShown} />}
        />
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({ line: { paddingVertical: 0 } });
