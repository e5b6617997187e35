/*
 * Wraps the normal text field for passwords and adds a button that shows or hides the typed
 * characters. Whether they are shown is local state, so a newly mounted field starts hidden.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { LineInput, type LineInputProps } from '@/ui/forms/LineInput';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * Omits the two properties that this component controls itself.
 */
type PasswordLineProps = Omit<LineInputProps, 'trailing' | 'secureTextEntry'> & {
  /** Hides the "show" button until something is typed, because a long placeholder needs the whole line. */
  longHint?: boolean;
};

/**
 * The caller's properties are spread first, so the settings after them win: a `returnKeyType`
 * passed in, for instance, is replaced by "done". `value` must be passed for `longHint` to notice
 * typing.
 */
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
