import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useBackCloses } from '@/platform/screen/layers';
import { TextInput } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SiteIcon } from '../SiteIcon';
import { siteHost } from '../siteHost';
import type { BrowserSession } from './browserSession';

type AddressFieldProps = { session: BrowserSession; initialText: string };

export function AddressField({ session, initialText }: AddressFieldProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { openAddress, leaveAddress } = session.commands;
  const [text, setText] = useState(initialText);
  useBackCloses(true, leaveAddress);
  return (
    <>
      <SiteIcon host={siteHost(session.state.get().page.url)} size={18} />
      <TextInput
        autoFocus
        selectTextOnFocus
        value={text}
        onChangeText={setText}
        onSubmitEditing={() => void openAddress(text)}
        // Closing at once would remove the buttons next to the field before a press on one of them has ended.
        onBlur={() => setTimeout(leaveAddress)}
        placeholder={t('browser.urlPlaceholder')}
        placeholderTextColor={colors.textFaint}
        accessibilityLabel={t('browser.urlPlaceholder')}
        keyboardType="url"
        returnKeyType="go"
        autoCapitalize="none"
        autoComplete="off"
        autoCorrect={false}
        spellCheck={false}
        style={[styles.field, { color: colors.text }]}
      />
    </>
  );
}

const styles = StyleSheet.create({
  field: { flex: 1, minWidth: 0, alignSelf: 'stretch', padding: 0, fontSize: 16 },
});
