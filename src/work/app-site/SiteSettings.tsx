/*
 * Lets the owner of a site change its address, publish or unpublish it, manage access and open its
 * link. The site record supplies what is stored, while the page object supplies the typed address,
 * the busy and error state and the actions that send requests. Only the visibility of the two
 * sheets is kept here. Unpublishing passes through a confirmation first, whereas saving and
 * publishing start directly from their buttons.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type DateFields, dateFormatter } from '@/i18n/dateFormatters';
import { useTranslation } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { openAddress } from '@/platform/network/openAddress';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { ShareWorkSheet } from '@/sharing/ShareWorkSheet';
import { shareAccessLabel } from '@/sharing/texts/shareWording';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { formStyles } from '@/ui/forms/formStyles';
import { LineInput } from '@/ui/forms/LineInput';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type AppSite, visibilityOf } from './appSite';
import { SiteCard, SiteCardRow } from './SiteCard';
import type { AppSitePage } from './useAppSite';

const NUMERIC_DATE: DateFields = { year: 'numeric', month: 'numeric', day: 'numeric' };

type SiteSettingsProps = { appId: string; site: AppSite; page: AppSitePage };

export function SiteSettings({ appId, site, page }: SiteSettingsProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  // The unpublish button only sets this flag; the request starts from the sheet's onConfirm. The
  // sheet names the host, or the title if there is no host, so that users see which site they take
  // offline.
  const [isConfirmingUnpublish, setConfirmingUnpublish] = useState(false);
  // ShareWorkSheet has no separate visibility flag here: it gets the app as its work while this is
  // true, and null otherwise.
  const [isSharingOpen, setSharingOpen] = useState(false);
  // While a change is running, busy disables save, publish and unpublish, so a second change can't
  // be started from these buttons. Saving also needs a valid typed address. Publishing accepts a
  // stored slug instead, because a site that has one is published under it, whatever is in the
  // field.
  const { busy, address, isValidAddress } = page;
  // The link row needs both values: a URL on an unpublished site is not shown, and the text says
  // that the link comes after publishing. The open button follows the same condition, and a
  // failure to open the link is ignored.
  const { published, url } = site;
  const valueStyle = [styles.value, { color: colors.textDim }];
  // A missing date leaves publishedOn without a value. The status line filters such values out
  // before joining, so it then shows only the word for published, without a dangling separator.
  const publishedAt = parseTs(site.published_at);
  const publishedOn = publishedAt && dateFormatter(i18n.language, NUMERIC_DATE)?.format(publishedAt);
  // Goes through visibilityOf rather than the raw field, so the label gets one of three known
  // values: a site without a visibility counts as private, and an unfamiliar value counts as open
  // by link.
  const access = { visibility: visibilityOf(site), password_active: site.password_active };

  return (
    <View>
      <SiteCard>
        <SiteCardRow label={t('sites.address')} hint={t('sites.addressHint')}>
          <View style={styles.address}>
            <LineInput
              value={address}
              onChangeText={page.typeAddress}
              accessibilityLabel={t('sites.address')}
              autoCapitalize="none"
              autoCorrect={false}
              spellCheck={false}
              style={[formStyles(colors).box, styles.field]}
              inputStyle={styles.code}
              trailing={
                <Text numberOfLines={1} style={[styles.domain, { color: colors.textDim }]}>
                  .{site.domain}
                </Text>
              }
            />
            {/* Error and save button stand right below the field, because the keyboard may cover the end of the page. */}
            <View style={styles.below}>
              <ErrorLine text={page.error} style={styles.error} />
              {page.isRenamed && (
                <PillButton
                  primary
                  label={t('sites.save')}
                  disabled={busy || !isValidAddress}
                  onPress={page.save}
                  style={styles.save}
                />
              )}
            </View>
          </View>
        </SiteCardRow>
        <SiteCardRow label={t('sites.status')}>
          <Text style={valueStyle}>
            {published
              ? [t('sites.published'), publishedOn].filter(Boolean).join(' · ')
              : t('sites.unpublished')}
          </Text>
          {published ? (
            <PillButton
              label={t('sites.unpublish')}
              disabled={busy}
              onPress={() => setConfirmingUnpublish(true)}
            />
          ) : (
            <PillButton
              primary
              label={t('sites.publish')}
              disabled={busy || !(site.slug || isValidAddress)}
              onPress={page.publish}
            />
          )}
        </SiteCardRow>
        <SiteCardRow label={t('sites.access')}>
          <Text style={valueStyle}>{shareAccessLabel(access, i18n.language)}</Text>
          <PillButton label={t('sites.manage')} onPress={() => setSharingOpen(true)} />
        </SiteCardRow>
        <SiteCardRow isLast label={t('sites.link')}>
          <Text numberOfLines={1} style={valueStyle}>
            {(published && url) || t('sites.linkAfterPublish')}
          </Text>
          {published && url && (
            <PillButton label={t('sites.open')} onPress={() => void openAddress(url).catch(() => {})} />
          )}
        </SiteCardRow>
      </SiteCard>
      <SettingsNote>{t('sites.publishHint')}</SettingsNote>
      <ShareWorkSheet
        work={isSharingOpen ? { kind: 'app', id: appId, title: site.title } : null}
        onClose={() => setSharingOpen(false)}
      />
      <ConfirmSheet
        visible={isConfirmingUnpublish}
        title={t('sites.unpublishConfirm')}
        message={site.host || site.title || undefined}
        messageLines={2}
        confirmLabel={t('sites.unpublish')}
        onClose={() => setConfirmingUnpublish(false)}
        onConfirm={page.unpublish}
      />
    </View>
  );
}

/**
 * The error takes the free width beside the save button, and the automatic left margin keeps that
 * button at the right end even when no error takes up room.
 */
const styles = StyleSheet.create({
  value: { flex: 1, fontSize: 14, lineHeight: 20 },
  address: { flex: 1 },
  field: { paddingVertical: 0, gap: 0 },
  below: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  code: { fontFamily: CODE_FONT, fontSize: 14 },
  domain: { flexShrink: 1, fontSize: 14 },
  error: { flex: 1, marginTop: 8, marginBottom: 0 },
  save: { marginTop: 8, marginLeft: 'auto' },
});
