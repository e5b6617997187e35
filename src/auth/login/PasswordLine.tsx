import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { LineInput, type LineInputProps } from '@/ui/forms/LineInput';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PasswordLineProps = Omit<LineInputProps, 'trailing' | 'secureTextEntry'> & {
  /** What it asks for takes the whole line: the button comes with the first letter. */
  longHint?: boolean;
};

/** A password on its line, hidden until somebody wants to see it. */
export function PasswordLine({ longHint = false, ...field }: PasswordLineProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [shown, setShown] = useState(false);
  return (
    <LineInput
      {...field}
      secureTextEntry={!shown}
      autoCapitalize="none"
      autoCorrect={false}
      returnKeyType="done"
      trailing={
        (!longHint || !!field.value) && (
          <Touchable
            accessibilityLabel={t(shown ? 'auth.hidePasswordA11y' : 'auth.showPasswordA11y')}
            hitSlop={{ top: 14, bottom: 14, left: 8, right: 8 }}
            onPress={() => setShown(!shown)}
          >
            <Text style={{ color: colors.textDim, fontSize: 14 }}>
              {t(shown ? 'auth.hide' : 'auth.show')}
            </Text>
          </Touchable>
        )
      }
    />
  );
}
