import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import type { Store } from '@/lib/store';
import { floatingLook } from '@/ui/header/headerDisc';
import { Text, TextInput, type TextInputHandle, type TextInputProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type TypingFieldProps = Pick<
  TextInputProps,
  'onChangeText' | 'onKeyPress' | 'onSubmitEditing' | 'onFocus' | 'onBlur'
> & { inputRef: Ref<TextInputHandle>; label?: string };

/** An invisible text field that opens the keyboard and receives what is typed for the remote screen. */
export function TypingField({ inputRef, label, ...events }: TypingFieldProps) {
  const { t } = useTranslation();
  return (
    <TextInput
      ref={inputRef}
      autoFocus
      accessibilityLabel={label ?? t('computerScreen.typeHint')}
      autoCapitalize="none"
      autoComplete="off"
      autoCorrect={false}
      spellCheck={false}
      disableFullscreenUI
      submitBehavior="submit"
      // react-native-web knows only this older name of `submitBehavior`.
      blurOnSubmit={false}
      {...events}
      style={styles.field}
    />
  );
}

/** Shows typed text until the remote side gets it. `lifted` leaves room for the keyboard button below. */
export function TypingEcho({ text, lifted = false }: { text: Store<string>; lifted?: boolean }) {
  const { colors } = useTheme();
  const pending = text.use();
  if (!pending) return null;
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      pointerEvents="none"
      style={[styles.layer, { bottom: lifted ? 64 : 12 }]}
    >
      <View style={[styles.echo, floatingLook(colors)]}>
        <Text numberOfLines={1} ellipsizeMode="head" style={[styles.words, { color: colors.text }]}>
          {pending}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Mobile browsers zoom in on fields with a smaller font.
  field: {
    position: 'absolute',
    left: 0,
    bottom: 0,
    width: 1,
    height: 1,
    padding: 0,
    opacity: 0,
    fontSize: 16,
  },
  layer: { position: 'absolute', left: 14, right: 14, alignItems: 'center' },
  echo: {
    minHeight: 32,
    maxWidth: '100%',
    justifyContent: 'center',
    borderRadius: 16,
    paddingHorizontal: 14,
  },
  words: { fontSize: 15, lineHeight: 20 },
});
