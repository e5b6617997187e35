/*
 * Shows page headers, icon buttons and search fields in several variants, all wired to one piece
 * of text state. Typing in one search field therefore changes the text in the others, and the add
 * and more buttons write a word there, which makes their presses visible. The delete and done
 * buttons do nothing when pressed.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPageSearchField, SearchField } from '@/ui/header/SearchField';
import { MORE_ICON } from '@/ui/icons/menuIcons';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Sample } from './Sample';

export function HeadersSection() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const [text, setText] = useState('');
  // Spread into each search field, which makes them controlled copies of the same value. A prop
  // added here reaches the plain, header, floating and list page fields alike.
  const field = { value: text, onChangeText: setText, placeholder: t('common.search') };
  // An element is only a description, so this one can be placed in two headers and in the
  // IconButton row, and React mounts a separate button for each place. Pressing any of them
  // replaces whatever was typed with "more".
  const more = <IconButton name={MORE_ICON} label={t('common.more')} onPress={() => setText('more')} />;
  const add = <IconButton name="add" label={t('drawer.newChat')} onPress={() => setText('add')} />;
  return (
    <>
      <Sample title="ScreenHeader">
        <ScreenHeader title={t('search.chats')} right={more} />
        <ScreenHeader
          title={t('tabs.friends').repeat(4)}
          right={
            <>
              {add}
              {more}
            </>
          }
        />
        <ScreenHeader title={t('tabs.files')} titleAlign="left" showBack={false} left={<DrawerButton />} />
        <View style={{ backgroundColor: pageSurfaces(colors).page }}>
          <ScreenHeader
            showBack={false}
            left={<DrawerButton />}
            search={<ListPageSearchField {...field} />}
            right={add}
          />
        </View>
      </Sample>
      <Sample title="IconButton" row>
        {more}
        <IconButton
          name="trash-outline"
          label={t('common.delete')}
          color={colors.danger}
          onPress={() => {}}
        />
        <IconButton name="checkmark" label={t('common.done')} onPress={() => {}} disabled />
      </Sample>
      <Sample title="SearchField">
        <SearchField {...field} />
      </Sample>
      <Sample title="SearchField, in a header">
        <SearchField {...field} header />
      </Sample>
      <Sample title="SearchField, floating">
        <SearchField {...field} floating />
      </Sample>
    </>
  );
}
