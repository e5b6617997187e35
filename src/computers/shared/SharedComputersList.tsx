import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CloudGlyph, DeviceGlyph } from '../ComputerGlyphs';
import { type SharedComputerTarget, useSharedComputers } from './sharedComputers';

type SharedComputersListProps = {
  conversationId: string;
  onOpen: (target: SharedComputerTarget) => void;
};

export function SharedComputersList({ conversationId, onOpen }: SharedComputersListProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { data } = useSharedComputers(conversationId);
  const isMember = data?.my_role === 'member';
  const hasCloud = isMember && data.cloud === true;
  const devices = (isMember && data.computers) || [];
  if (!hasCloud && !devices.length) return null;
  return (
    <View>
      <Text accessibilityRole="header" aria-level={3} style={[styles.heading, { color: colors.textDim }]}>
        {t('chatMembers.sharedComputers')}
      </Text>
      {hasCloud && (
        <Row
          name={t('chat.runLocationCloud')}
          glyph={<CloudGlyph size={22} color={colors.text} online knockout={colors.bg} />}
          onPress={() => onOpen({ cloud: true })}
        />
      )}
      {devices.map((device) => {
        const online = device.online === true;
        const color = online ? colors.text : colors.textDim;
        return (
          <Row
            key={device.device_id}
            name={device.name ?? ''}
            isAway={!online}
            glyph={
              <DeviceGlyph size={22} color={color} away={!online} online={online} knockout={colors.bg} />
            }
            onPress={() => onOpen({ cloud: false, device })}
          />
        );
      })}
    </View>
  );
}

type RowProps = { name: string; isAway?: boolean; glyph: ReactNode; onPress: () => void };

function Row({ name, isAway = false, glyph, onPress }: RowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const away = t('chat.runLocationAsleep');
  return (
    <Touchable onPress={onPress} style={({ pressed }) => [styles.row, pressed && styles.pressed]}>
      {glyph}
      <View style={styles.words}>
        <Text numberOfLines={1} style={[styles.name, { color: isAway ? colors.textDim : colors.text }]}>
          {name}
        </Text>
        {isAway && <Text style={[styles.away, { color: colors.textDim }]}>{away}</Text>}
      </View>
      <Ionicons name="chevron-forward" size={16} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  heading: { paddingTop: 16, paddingBottom: 4, fontSize: 13, lineHeight: 18 },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6 },
  pressed: { opacity: 0.6 },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  away: { fontSize: 13, lineHeight: 18 },
});
