import { View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { DeviceGlyph } from '../ComputerGlyphs';
import { CardPlaceholder, ComputerCard, type ComputerStatus } from '../cloud-home/ComputerCard';
import { homeStyles } from '../cloud-home/homeStyles';
import { useComputersCopy } from '../computersCopy';

type DeviceComputerViewProps = {
  name: string;
  /** Null if unknown. */
  online: boolean | null;
  /** Such as "Mac" or "Server"; may be empty. */
  kind: string;
  /** The computer has no screen. */
  headless: boolean;
  hasTerminal: boolean;
  onOpen: () => void;
  onRemove?: () => void;
};

export function DeviceComputerView(props: DeviceComputerViewProps) {
  const { name, online, kind, headless, hasTerminal, onOpen, onRemove } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const copy = useComputersCopy();
  const isAway = online === false;
  const hasPage = hasTerminal || !headless || isAway;
  const status: ComputerStatus | null =
    online === null
      ? null
      : online
        ? { tone: 'live', label: t('computer.statusOnline') }
        : { tone: 'idle', label: t('computer.statusOffline') };
  const lead = joinWithDots(status?.label, kind);
  const dim = { color: colors.textDim };
  return (
    <View>
      <ComputerCard
        status={status}
        openLabel={hasTerminal ? copy.terminal : undefined}
        onOpen={hasPage ? onOpen : undefined}
      >
        {hasPage ? (
          <CardPlaceholder icon={<DeviceGlyph size={26} color={colors.textDim} away={isAway} />} />
        ) : (
          <CardPlaceholder
            icon={<Ionicons name="server-outline" size={26} color={colors.textDim} />}
            hint={copy.noScreen}
          />
        )}
      </ComputerCard>
      <Text accessibilityRole="header" numberOfLines={3} style={[homeStyles.title, { color: colors.text }]}>
        {name}
      </Text>
      {lead !== '' && <Text style={[homeStyles.lead, dim]}>{lead}</Text>}
      {isAway && <Text style={[homeStyles.lead, dim]}>{copy.offlineBody}</Text>}
      {onRemove && (
        <SettingsGroup style={homeStyles.group}>
          <SettingsRow last danger icon="trash-outline" label={copy.removeThis} onPress={onRemove} />
        </SettingsGroup>
      )}
    </View>
  );
}
