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
import { SKILL_LINK, useImportSkill } from './useImportSkill';

const LONGEST_LINK = 500;
const EXAMPLE_LINK = 'https://github.com/owner/skills/blob/main/report/SKILL.md';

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
  onText: (text: string) => void;
  onCreate: () => void;
};

export function CatalogueHeader({ ownerId, scope, text, onText, onCreate }: CatalogueHeaderProps) {
  const { t } = useTranslation();
  const link = useImportSkill(ownerId);
  return (
    <>
      <ScreenHeader
        showBack={false}
        divider={false}
        left={<DrawerButton />}
        search={
          <>
            <PageHeading style={screenReaderOnly}>{t('drawer.customize')}</PageHeading>
            <ListPageSearchField value={text} onChangeText={onText} placeholder={t(SEARCH_TEXTS[scope])} />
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
                onPress() {
                  onCreate();
                  openNewChatWith({ createPrefill: t('skills.aiCreateDraft') });
                },
              },
              {
                label: t('skills.importGithub'),
                icon: 'logo-github',
                onPress: () => afterSheetClose(link.open),
              },
            ]}
          />
        }
      />
      <PromptSheet
        visible={link.visible}
        title={t('skills.importGithub')}
        subtitle={t('skills.importHint')}
        confirmLabel={t('skills.importGithub')}
        icon="logo-github"
        placeholder={EXAMPLE_LINK}
        maxLength={LONGEST_LINK}
        kept={keptInPrompt(SKILL_LINK)}
        busy={link.busy}
        error={link.failed ? t('skills.importFailed') : undefined}
        onSubmit={(url) => void link.importUrl(url)}
        onClose={link.close}
      />
    </>
  );
}
