/*
 * Shows where the chat runs as a button with the glyph and name of the first place and the number
 * of further ones. The places are looked up by the chat's key. A press opens the sheet of
 * computers, and the chat's open sheet in turn tells the button whether to look active.
 */
import { StyleSheet } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { CloudGlyph, DeviceGlyph } from '@/computers/ComputerGlyphs';
import { CLOUD, type RunPlace } from '@/computers/run-location/runLocationRules';
import { useRunPlaces } from '@/computers/run-location/useRunPlaces';
import { type Translate, useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { openComputers, useRunPlaceKey } from './runPlace';

/**
 * The cloud has a translated name, whatever name its entry carries. A device whose name is missing
 * or empty gets a general one.
 */
const nameOf = ({ key, name }: RunPlace, t: Translate) =>
  key === CLOUD ? t('chat.runLocationCloud') : name || t('computer.myComputer');

/** Names the computer on which the chat runs, and leads to the others. */
export function RunPlaceButton() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const places = useRunPlaces(useRunPlaceKey(chat));
  // Only this one sheet counts: while the chat shows another, the button stays in its normal
  // state.
  const isOpen = chat.openSheet.use((sheet) => sheet === 'computers');
  // With three places the button shows the first one's name and "+2"; with a single place there is
  // no number.
  const [first, ...others] = places;
  // Without any place nothing is drawn. The return has to stay below the hooks, which must run in
  // the same order at each render.
  if (!first) return null;
  const glyph = { size: 20, color: colors.text, knockout: colors.bg };
  // The spoken label names all places, including those that the number only counts. The cloud is
  // drawn as online at all times, a device according to its state.
  return (
    <Touchable
      accessibilityLabel={`${t('chat.aiComputers')}: ${places.map((place) => nameOf(place, t)).join('、')}`}
      accessibilityState={{ expanded: isOpen }}
      onPress={() => openComputers(chat)}
      style={({ pressed }) => [styles.button, (isOpen || pressed) && { backgroundColor: colors.surfaceAlt }]}
    >
      {first.key === CLOUD ? (
        <CloudGlyph {...glyph} online />
      ) : (
        <DeviceGlyph {...glyph} online={first.online} />
      )}
      <Text numberOfLines={1} style={[font.title, styles.label]}>
        {nameOf(first, t)}
      </Text>
      {others.length > 0 && <Text style={[font.title, styles.more]}>{`+${others.length}`}</Text>}
      <Ionicons name="chevron-down" size={15} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    maxWidth: '100%',
    minHeight: 40,
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 8,
    borderRadius: radius.md,
  },
  label: { flexShrink: 1, fontSize: 17, lineHeight: 22, fontWeight: '600' },
  // A long name must not push it away.
  more: { flexShrink: 0, fontSize: 17, lineHeight: 22, fontWeight: '600' },
});
