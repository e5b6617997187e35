import { StyleSheet } from 'react-native';
import { config } from '@/config';
import { useCnSite } from '@/conversations/models/mainlandSite';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { openSystemLink } from '@/platform/system/systemLinks';
import { Touchable } from '@/ui/controls/Touchable';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  visible: boolean;
  busy: boolean;
  saveError: TextKey | null;
  onAgree: () => void;
  onNotNow: () => void;
};

export function ConsentSheet({ visible, busy, saveError, onAgree, onNotNow }: Props) {
  const { t, i18n } = useTranslation();
  const { colors, font } = useTheme();
  const mainland = useCnSite();

  const recipients: TextKey[] = mainland
    ? ['aiConsent.deepseek', 'aiConsent.others']
    : ['aiConsent.models', 'aiConsent.extra'];
  const privacyPage = mainland ? '/privacy-cn.html' : `/privacy.html?lang=${i18n.language}`;
  const paragraph = (key: TextKey) => (
    <Text key={key} style={[styles.text, { color: colors.textDim }]}>
      {t(key)}
    </Text>
  );
  const heading = (key: TextKey) => (
    <Text accessibilityRole="header" aria-level={2} style={[font.bodyStrong, styles.heading]}>
      {t(key)}
    </Text>
  );

  return (
    <ConfirmSheet
      visible={visible}
      needsAnswer
      title={t('aiConsent.title')}
      onClose={onNotNow}
      error={saveError && t(saveError)}
      actions={[
        { label: t('aiConsent.notNow'), onPress: onNotNow, disabled: busy },
        { label: t('aiConsent.agree'), onPress: onAgree, primary: true, busy },
      ]}
    >
      {paragraph('aiConsent.intro')}
      {heading('aiConsent.dataTitle')}
      {paragraph('aiConsent.dataBody')}
      {heading('aiConsent.providersTitle')}
      {recipients.map(paragraph)}
      {paragraph('aiConsent.control')}
      <Touchable
        accessibilityRole="link"
        onPress={() => openSystemLink(config.webOrigin + privacyPage).catch(() => {})}
      >
        <Text style={[styles.text, { color: colors.accent }]}>{t('settings.privacyPolicy')}</Text>
      </Touchable>
    </ConfirmSheet>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: space.sm, marginBottom: space.xs },
  text: { fontSize: 14, lineHeight: 20, marginBottom: space.sm },
});
