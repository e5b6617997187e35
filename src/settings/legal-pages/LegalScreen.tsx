/*
 * Shows the legal or status page named by the route's `doc` parameter under a translated title. A
 * link from one document to another replaces the route instead of adding to it, so going back
 * doesn't step through the documents read before; the new parameter then yields the new title and
 * address.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { intlOrigin } from '@/api/origins/apiOrigins';
import { useCnSite } from '@/conversations/models/mainlandSite';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPage } from '@/ui/pages/ListPage';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { incognitoSection, type LegalPage, legalPagePath, readLegalPage } from './legalPages';
import { SitePage } from './SitePage';

const TITLES: Readonly<Record<LegalPage, TextKey>> = {
  terms: 'settings.termsOfService',
  privacy: 'settings.privacyPolicy',
  status: 'settings.serviceStatus',
};

export function LegalScreen() {
  const { t, i18n } = useTranslation();
  const { scheme } = useTheme();
  const router = useRouter();
  const mainland = useCnSite();
  const { doc, section } = useLocalSearchParams();
  const page = readLegalPage(doc);
  const pageOptions = { mainland, language: i18n.language, scheme };
  // Used for the privacy policy alone. The suffix may begin with `?lang=`, which fits because a
  // document's path has no query yet, unlike the status path.
  const sectionSuffix = section === 'incognito' && page === 'privacy' ? incognitoSection(pageOptions) : '';

  return (
    <ListPage plain>
      <ScreenHeader title={t(TITLES[page])} />
      <SitePage
        url={intlOrigin() + legalPagePath(page, pageOptions) + sectionSuffix}
        page={page}
        onDocument={(doc) => router.replace(`/legal?doc=${doc}`)}
        offersRetry
      />
    </ListPage>
  );
}
