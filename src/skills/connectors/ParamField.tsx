import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { CODE_FONT } from '@/render/markdown/codeFont';
import type { ConnectorParam } from '@/skills/records/connectorRecords';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { LineInput } from '@/ui/forms/LineInput';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { endpointDescription, sampleOf } from './endpointTexts';

type ParamFieldProps = {
  param: ConnectorParam;
  value: string;
  editable: boolean;
  onChange: (value: string) => void;
};

export function ParamField({ param, value, editable, onChange }: ParamFieldProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { name, type, required } = param;
  const [hint = ''] = endpointDescription(param, i18n.language).split('\n');
  const choices = (param.enum ?? []).map(String);
  return (
    <View style={styles.field}>
      <View style={styles.head}>
        <Text style={[styles.name, { color: colors.text }]}>{name}</Text>
        {required && <Text style={[styles.small, { color: colors.danger }]}>{t('connectors.required')}</Text>}
        {!!type && <Text style={[styles.type, { color: colors.textDim }]}>{type}</Text>}
      </View>
      {hint !== '' && (
        <Text numberOfLines={3} style={[styles.small, { color: colors.textDim }]}>
          {hint}
        </Text>
      )}
      {choices.length > 0 ? (
        <View {...arrowKeys} accessibilityRole="radiogroup" accessibilityLabel={name} style={styles.choices}>
          {choices.map((choice) => {
            const chosen = choice === value;
            return (
              <Touchable
                key={choice}
                accessibilityRole="radio"
                accessibilityState={{ checked: chosen, disabled: !editable }}
                disabled={!editable}
                hitSlop={{ top: 5, bottom: 5 }}
                onPress={() => onChange(chosen && !required ? '' : choice)}
                style={[
                  styles.choice,
                  { borderColor: chosen ? colors.selected : colors.border },
                  chosen && { backgroundColor: `${colors.selected}1F` },
                ]}
              >
                <Text style={[styles.choiceText, { color: chosen ? colors.selected : colors.text }]}>
                  {choice}
                </Text>
              </Touchable>
            );
          })}
        </View>
      ) : (
        <LineInput
          value={value}
          onChangeText={onChange}
          editable={editable}
          accessibilityLabel={name}
          placeholder={sampleOf(param) || type || ''}
          autoCapitalize="none"
          autoCorrect={false}
          spellCheck={false}
          keyboardType={type === 'integer' || type === 'number' ? 'numeric' : 'default'}
          returnKeyType="done"
          style={[styles.input, { borderColor: colors.border, backgroundColor: colors.surface }]}
          inputStyle={styles.inputText}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 6 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: space.sm },
  name: { fontFamily: CODE_FONT, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  type: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 18 },
  small: { fontSize: 13, lineHeight: 18 },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  choice: {
    minHeight: 34,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderRadius: 17,
    borderWidth: StyleSheet.hairlineWidth,
  },
  choiceText: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18 },
  input: { paddingHorizontal: 12, borderRadius: radius.md, borderWidth: StyleSheet.hairlineWidth },
  inputText: { fontFamily: CODE_FONT, fontSize: 14 },
});
