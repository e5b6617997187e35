import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { PageHeading } from '@/ui/header/PageHeading';
import { Ionicons } from '@/ui/icons/Ionicons';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ScreenReaderText, screenReaderOnly } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CloudGlyph, DeviceGlyph } from '../ComputerGlyphs';
import { useComputersCopy } from '../computersCopy';
import { UseOnComputerSheet } from '../linking/UseOnComputerSheet';
import { ComputerPickerSheet } from '../picker/ComputerPickerSheet';
import { switcherPlaces } from './switcherPlaces';
import type { useShownComputer } from './useShownComputer';

type ComputerSwitcherProps = {
  shown: ReturnType<typeof useShownComputer>;
  devices: readonly LocalDevice[];
  /** Whether the shown computer is online; null if unknown. */
  online: boolean | null;
  loading: boolean;
  onRetry?: () => void;
};

export function ComputerSwitcher({ shown, devices, online, loading, onRetry }: ComputerSwitcherProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const copy = useComputersCopy();
  const [isOpen, setOpen] = useState(false);
  const [isAdding, setAdding] = useState(false);
  const close = () => setOpen(false);
  const { tabs, selected, label, deviceId, choose } = shown;
  const isAway = deviceId !== '' && online === false;
  const glyph = { size: 13, color: colors.textDim };
  return (
    <>
      <PageHeading style={screenReaderOnly}>{t('computer.title')}</PageHeading>
      <Touchable
        accessibilityState={{ expanded: isOpen }}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.block, pressed && { backgroundColor: colors.surfaceHi }]}
      >
        <ScreenReaderText>{copy.choose}</ScreenReaderText>
        <Text aria-hidden style={[font.title, styles.title]}>
          {t('computer.title')}
        </Text>
        <View style={styles.line}>
          {deviceId ? (
            <DeviceGlyph {...glyph} away={isAway} online={online === true} />
          ) : (
            <CloudGlyph {...glyph} online />
          )}
          <Text numberOfLines={1} style={[styles.label, { color: colors.textDim }]}>
            {label}
          </Text>
          <Ionicons name="chevron-down" size={13} color={colors.textDim} />
        </View>
      </Touchable>
      <ComputerPickerSheet
        visible={isOpen}
        title={copy.choose}
        places={switcherPlaces({
          tabs,
          selected,
          devices,
          copy,
          t,
          onChoose(tab) {
            close();
            choose(tab);
          },
        })}
        loading={loading}
        onRetry={onRetry}
        onClose={close}
        actions={[
          {
            key: 'add',
            icon: 'add',
            label: copy.add,
            onPress() {
              close();
              afterSheetClose(() => setAdding(true));
            },
          },
        ]}
      />
      <UseOnComputerSheet visible={isAdding} onClose={() => setAdding(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  block: {
    maxWidth: '100%',
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: radius.md,
  },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  line: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 5 },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 17 },
});
