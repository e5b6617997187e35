import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { openComputers, useRunPlaceKey } from '@/chat/model-and-computer/runPlace';
import { useChat } from '@/chat/state/ChatContext';
import { CloudGlyph, DeviceGlyph } from '@/computers/ComputerGlyphs';
import { CLOUD, type RunPlace } from '@/computers/run-location/runLocationRules';
import { useRunPlaces } from '@/computers/run-location/useRunPlaces';
import { joinNames } from '@/i18n/joinNames';
import { type Translate, useTranslation } from '@/i18n/translation';
import { keepFocusWithMouseProps } from '@/ui/controls/menuFocus';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const nameOf = ({ key, name }: RunPlace, t: Translate) =>
  key === CLOUD ? t('chat.runLocationCloud') : name || t('computer.myComputer');

export const RunPlaceButton = memo(function RunPlaceButton() {
  const chat = useChat();
  const { t, i18n } = useTranslation();
  const { colors, font } = useTheme();
  const places = useRunPlaces(useRunPlaceKey(chat));
  const isOpen = chat.openSheet.use((sheet) => sheet === 'computers');
  const [first, ...others] = places;
  if (!first) return null;
  const names = joinNames(
    places.map((place) => nameOf(place, t)),
    i18n.language,
  );
  const spoken = `${t('chat.aiComputers')}: ${names}`;
  const glyph = { size: 20, color: colors.text, knockout: colors.bg };
  return (
    <Touchable
      {...keepFocusWithMouseProps}
      accessibilityState={{ expanded: isOpen }}
      onPress={() => openComputers(chat)}
      style={({ pressed }) => [styles.button, (isOpen || pressed) && { backgroundColor: colors.surfaceAlt }]}
    >
      <ScreenReaderText>{spoken}</ScreenReaderText>
      {first.key === CLOUD ? (
        <CloudGlyph {...glyph} online />
      ) : (
        <DeviceGlyph {...glyph} online={first.online} />
      )}
      <Text aria-hidden numberOfLines={1} style={[font.title, styles.label]}>
        {nameOf(first, t)}
      </Text>
      {others.length > 0 && <Text aria-hidden style={[font.title, styles.more]}>{`+${others.length}`}</Text>}
      <Ionicons name="chevron-down" size={15} color={colors.textDim} />
    </Touchable>
  );
});

const styles = StyleSheet.create({
  button: {
    maxWidth: '100%',
    minHeight: 40,
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 8,
    borderRadius: radius.md,
  },
  label: { flexShrink: 1, fontSize: 17, lineHeight: 22, fontWeight: '600' },
  more: { flexShrink: 0, fontSize: 17, lineHeight: 22, fontWeight: '600' },
});
