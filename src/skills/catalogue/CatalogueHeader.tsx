/*
 * Draws the page's header with search field and add menu, and the sheet that asks for a link to a
 * skill. The caller owns the search text, while `useImportSkill` owns the state of the sheet. The
 * menu offers two ways to a new skill: a new chat with a prefilled text, or the sheet, whose link
 * goes to the importer.
 */
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { keptInPrompt } from '@/composer/drafts/useKeptText';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { MenuButton } from '@/ui/header/MenuButton';
import { PageHeading } from '@/ui/header/PageHeading';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPageSearchField } from '@/ui/header/SearchField';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { screenReaderOnly } from '@/ui/text/ScreenReaderText';
import type { Scope } from './catalogueSections';
import { SKILL_LINK_DRAFT, useImportSkill } from './useImportSkill';

const MAX_LINK_LENGTH = 500;
const EXAMPLE_LINK = 'https://github.com/owner/skills/blob/main/report/SKILL.md';

/**
 * The Record type demands a text for each scope, so a new tab without one fails the type check.
 */
const SEARCH_TEXTS: Readonly<Record<Scope, TextKey>> = {
  all: 'customize.search',
  skills: 'skills.search',
  connectors: 'connectors.hint',
  favorites: 'customize.search',
};

type CatalogueHeaderProps = {
  ownerId: string;
  scope: Scope;
  text: string;
  onTextChange: (text: string) => void;
  /**
   * Called just before the new chat opens. SkillsScreen passes `refetchSkillsOnReturn` here.
   */
  onCreate: () => void;
};

export function CatalogueHeader({ ownerId, scope, text, onTextChange, onCreate }: CatalogueHeaderProps) {
  const { t } = useTranslation();
  // Lives above both the menu and the sheet, because the menu item opens what the sheet displays.
  // Its `busy` and `failed` flags appear inside the sheet, so a failed import is reported next to
  // the link that caused it.
  const importer = useImportSkill(ownerId);
  return (
    <>
      <ScreenHeader
        showBack={false}
        divider={false}
        left={<DrawerButton />}
        search={
          <>
            <PageHeading style={screenReaderOnly}>{t('drawer.customize')}</PageHeading>
            <ListPageSearchField
              value={text}
              onChangeText={onTextChange}
              placeholder={t(SEARCH_TEXTS[scope])}
            />
          </>
        }
        right={
          <MenuButton
            name="add"
            label={t('skills.newSkill')}
            items={[
              {
                label: t('skills.aiCreate'),
                icon: 'sparkles-outline',
                // `onCreate` comes first, so that the page is told while the user is still on it;
                // the next call navigates away.
                onPress() {
                  onCreate();
                  openNewChatWith({ createPrefill: t('skills.aiCreateDraft') });
                },
              },
              {
                label: t('skills.importGithub'),
                icon: 'logo-github',
                // Opening goes through `afterSheetClose` so that the prompt doesn't appear while
                // the menu is still closing. On iOS, a modal presented during the dismissal of
                // another may fail to show.
                onPress: () => afterSheetClose(importer.open),
              },
            ]}
          />
        }
      />
      <PromptSheet
        visible={importer.visible}
        title={t('skills.importGithub')}
        subtitle={t('skills.importHint')}
        confirmLabel={t('skills.importGithub')}
        icon="logo-github"
        placeholder={EXAMPLE_LINK}
        maxLength={MAX_LINK_LENGTH}
        keptText={keptInPrompt(SKILL_LINK_DRAFT)}
        busy={importer.busy}
        error={importer.failed ? t('skills.importFailed') : undefined}
        onSubmit={(url) => void importer.importUrl(url)}
        onClose={importer.close}
      />
    </>
  );
}
