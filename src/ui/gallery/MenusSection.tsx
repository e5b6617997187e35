/*
 * Shows the same menu component in two ways: anchored beside the button that opened it, and as a
 * card opened through `OpenSheetButton`. The anchored menu keeps its visibility and anchor in this
 * section's state, while each card's visibility lives in its own button. Two item lists feed the
 * menus: one of actions, which mostly answer with a toast, and one of sizes, which marks the
 * current choice.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { IconButton } from '@/ui/header/IconButton';
import { MORE_ICON, PIN_ICON, SELECT_ICON } from '@/ui/icons/menuIcons';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { OpenSheetButton } from './OpenSheetButton';
import { Sample } from './Sample';

/**
 * `as const` keeps the literal names, so the state below accepts these three sizes and no other
 * string.
 */
const SIZES = ['small', 'medium', 'large'] as const;

export function MenusSection() {
  const { t } = useTranslation();
  const { font } = useTheme();
  const toast = useToast();
  const [size, setSize] = useState<(typeof SIZES)[number]>('medium');
  // One menu serves both the left and the right button, and the button pressed last decides the
  // anchor. Closing changes `visible` alone, so the menu still receives its last anchor when it
  // renders as hidden. The anchor is null until the first press.
  const [popover, setPopover] = useState<{ visible: boolean; anchor: MenuAnchor | null }>({
    visible: false,
    anchor: null,
  });

  // The pin and select icons come from shared constants, while the others are named here. The
  // disabled item still needs an `onPress`, so it gets an empty one.
  const actions: MenuItem[] = [
    { label: t('common.rename'), icon: 'create-outline', onPress: () => toast.success(t('memory.saved')) },
    { label: t('drawer.pinned'), icon: PIN_ICON, onPress: () => toast.success(t('memory.saved')) },
    { label: t('select.start'), icon: SELECT_ICON, onPress: () => {}, disabled: true },
    {
      label: t('common.delete'),
      icon: 'trash-outline',
      destructive: true,
      onPress: () => toast.success(t('common.deleted')),
    },
  ];
  // Rebuilt on each render, so the mark follows `size`. With "medium" chosen, only the second item
  // has `selected` true. "small" and "medium" share one section name and "large" has another,
  // which gives the list two sections.
  const choices = SIZES.map(
    (name): MenuItem => ({
      label: name,
      subtitle: t('app.updateBrowserHint'),
      subtitleLines: 2,
      section: name === 'large' ? t('tabs.settings') : t('search.chats'),
      selected: name === size,
      onPress: () => setSize(name),
    }),
  );

  // The "many" menu joins eight copies of the four actions into 32 items, so labels repeat and
  // can't serve to tell items apart. The "empty" menu passes no items and supplies its own content
  // for that case.
  return (
    <>
      <Sample title="SheetMenu, beside what opened it">
        <View style={styles.ends}>
          {['left', 'right'].map((side) => (
            <IconButton
              key={side}
              name={MORE_ICON}
              label={`${t('common.more')} ${side}`}
              onPress={(event) => setPopover({ visible: true, anchor: anchorFromEvent(event) })}
            />
          ))}
        </View>
        <SheetMenu
          visible={popover.visible}
          anchor={popover.anchor}
          caption="Atlas"
          items={actions}
          onClose={() => setPopover((last) => ({ ...last, visible: false }))}
        />
      </Sample>
      <Sample title="SheetMenu, as a card" row>
        <OpenSheetButton label="actions">{(menu) => <SheetMenu {...menu} items={actions} />}</OpenSheetButton>
        <OpenSheetButton label={`choice: ${size}`}>
          {(menu) => <SheetMenu {...menu} items={choices} title={t('tabs.settings')} />}
        </OpenSheetButton>
        <OpenSheetButton label="many">
          {(menu) => <SheetMenu {...menu} items={Array.from({ length: 8 }, () => actions).flat()} />}
        </OpenSheetButton>
        <OpenSheetButton label="empty">
          {(menu) => (
            <SheetMenu
              {...menu}
              items={[]}
              emptyContent={<Text style={[font.body, styles.empty]}>{t('common.none')}</Text>}
            />
          )}
        </OpenSheetButton>
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
  empty: { padding: 16, textAlign: 'center' },
});
