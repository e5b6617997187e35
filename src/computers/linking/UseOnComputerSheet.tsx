import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/auth/AuthProvider';
import { accountIdentity } from '@/auth/accountIdentity';
import { DESKTOP_DOWNLOAD_URL } from '@/computers/productAddresses';
import { pushPage } from '@/navigation/openRoutes';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useToast } from '@/ui/notices/useToast';
import { PushedPage } from '@/ui/pages/PushedPage';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useShareText } from '@/ui/toast/useShareText';
import { useComputersCopy } from '../computersCopy';
import { ReachArt } from './ReachArt';

type UseOnComputerSheetProps = { visible: boolean; onClose: () => void };

/** Explains how to link a computer: its desktop app signs in to the same account. */
export function UseOnComputerSheet({ visible, onClose }: UseOnComputerSheetProps) {
  const { colors } = useTheme();
  const copy = useComputersCopy();
  const identity = accountIdentity(useAuth().user);
  return (
    <PushedPage visible={visible} onClose={onClose}>
      <ScrollView tabIndex={0} contentContainerStyle={styles.page}>
        <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
          {copy.pageTitle}
        </Text>
        <Text style={[styles.intro, { color: colors.textDim }]}>{copy.intro}</Text>
        <ReachArt identity={identity} />
        <View style={styles.steps}>
          {copy.steps(identity).map((step, index) => (
            <View key={step} style={styles.step}>
              <View style={[styles.number, { borderColor: colors.borderHi }]}>
                <Text style={[styles.small, { color: colors.textDim }]}>{index + 1}</Text>
              </View>
              <Text selectable style={[styles.stepText, { color: colors.text }]}>
                {step}
              </Text>
            </View>
          ))}
        </View>
      </ScrollView>
      <Foot visible={visible} onClose={onClose} />
    </PushedPage>
  );
}

function Foot({ visible, onClose }: UseOnComputerSheetProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const toast = useToast();
  const share = useShareText();
  const copy = useComputersCopy();
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    if (visible) setFailed(false);
  }, [visible]);

  const copyLink = async () => {
    try {
      await copyText(DESKTOP_DOWNLOAD_URL);
    } catch {
      return setFailed(true);
    }
    void copiedAsync();
    toast.success(copy.copied);
    onClose();
  };
  const addServer = () => {
    onClose();
    afterSheetClose(() => pushPage('/ssh-server'));
  };
  return (
    <View style={[styles.foot, { paddingBottom: Math.max(bottom, space.md) + space.xs }]}>
      <Touchable onPress={addServer} style={styles.server}>
        <Ionicons name="terminal-outline" size={17} color={colors.selected} />
        <Text style={[styles.link, { color: colors.selected }]}>{`${copy.addServer} · SSH`}</Text>
      </Touchable>
      <Text style={[styles.small, styles.note, { color: colors.textDim }]}>{copy.webNote()}</Text>
      <ErrorLine text={hasFailed ? copy.copyFailed : null} style={styles.failure} />
      <AccountButton label={copy.copy} onPress={() => void copyLink()} />
      <AccountButton secondary label={copy.share} onPress={() => share(copy.shareText(), copy.add)} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { paddingHorizontal: 20, paddingBottom: 20, gap: 18 },
  title: { marginBottom: -8, fontSize: 24, lineHeight: 32, fontWeight: '600' },
  intro: { fontSize: 16, lineHeight: 24 },
  steps: { gap: 14 },
  step: { flexDirection: 'row', gap: 12 },
  number: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  stepText: { flex: 1, fontSize: 16, lineHeight: 24 },
  foot: { paddingHorizontal: 20, paddingTop: 8, gap: 10 },
  server: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  link: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  small: { fontSize: 13, lineHeight: 18 },
  note: { textAlign: 'center' },
  failure: { marginBottom: 0, textAlign: 'center' },
});
