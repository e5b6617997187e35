import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Project } from '@/api/endpoints/work/projects';
import { agoLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PIN_ICON } from '@/ui/icons/menuIcons';
import { MenuGlyph } from '@/ui/menu/MenuGlyph';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { activityTime } from './projectOrder';

export type ProjectRowActions = {
  press(project: Project): void;
  showMenu(project: Project, anchor: MenuAnchor): void;
};

type ProjectRowProps = {
  project: Project;
  selecting: boolean;
  checked: boolean;
  actions: ProjectRowActions;
};

export const ProjectRow = memo(function ProjectRow({
  project,
  selecting,
  checked,
  actions,
}: ProjectRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const rowStyles = cardRowStyles(colors);
  const updatedAgo = agoLabel(activityTime(project), t);
  const press = () => actions.press(project);
  return (
    <MenuRow
      accessibilityRole={selecting ? 'checkbox' : 'button'}
      accessibilityState={selecting ? { checked } : {}}
      accessibilityHint={selecting ? undefined : t('common.more')}
      onPress={press}
      onLongPress={selecting ? press : undefined}
      onMenu={selecting ? undefined : (anchor) => actions.showMenu(project, anchor)}
      style={rowStyles.card}
    >
      {selecting && <SelectTick checked={checked} />}
      <View style={[styles.tile, { backgroundColor: colors.accentSoft }]}>
        <Ionicons name="folder-outline" size={20} color={colors.text} />
      </View>
      <View style={rowStyles.texts}>
        <View style={rowStyles.line}>
          <Text numberOfLines={1} style={rowStyles.title}>
            {project.name}
          </Text>
          {project.example && (
            <Text
              numberOfLines={1}
              style={[styles.badge, { color: colors.textDim, borderColor: colors.borderHi }]}
            >
              {t('projects.example')}
            </Text>
          )}
          {project.pinned && (
            <>
              <MenuGlyph icon={PIN_ICON} size={14} color={colors.textDim} />
              <ScreenReaderText>{t('drawer.pinned')}</ScreenReaderText>
            </>
          )}
        </View>
        {updatedAgo !== '' && (
          <Text numberOfLines={1} style={rowStyles.second}>
            {t('projects.updatedAt', { when: updatedAgo })}
          </Text>
        )}
      </View>
    </MenuRow>
  );
});

const styles = StyleSheet.create({
  tile: { width: 36, height: 36, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  badge: {
    flexShrink: 0,
    paddingHorizontal: 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 6,
    fontSize: 12,
    lineHeight: 16,
  },
});
