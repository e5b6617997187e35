/*
 * Lists the saved logins and, below them, the saved cards, bank accounts and contact.
 * SavedOverview renders the logins at once and adds AutofillRows only when that data is available.
 * Pressing a row calls openForm, which pushes the same route with parameters: a login by its own
 * id, the rest by their part, plus the item's id if there is one. Leaving out the item opens the
 * form for a new entry.
 */
import { StyleSheet } from 'react-native';
import type { AutofillPart, SavedBrowserLogin } from '@/api/endpoints/devices/cloudBrowser';
import { lastUsedLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SiteIcon } from '../SiteIcon';
import { itemDetail, type SavedAutofill } from './savedRecords';

/**
 * `satisfies` makes the compiler demand an icon for each part while the exact icon names are kept.
 */
const ICONS = {
  card: 'card-outline',
  bank: 'business-outline',
  contact: 'person-outline',
} as const satisfies Record<AutofillPart, IconName>;

/** Opens a login by its id. Other entries need their kind, such as "card", and the id of the item. */
const openForm = (id: string, item = '') =>
  pushPage({ pathname: '/saved-logins', params: { id, ...(item && { item }) } });

/**
 * `autofill` is null while it loads, after a failed first load or when the feature is off; the
 * logins are listed regardless.
 */
type SavedOverviewProps = { logins: readonly SavedBrowserLogin[]; autofill: SavedAutofill | null };

/**
 * The last login is marked by its index so that its row can be drawn as the end of the group. With
 * no logins, a note takes the place of the rows.
 */
export function SavedOverview({ logins, autofill }: SavedOverviewProps) {
  const { t } = useTranslation();
  return (
    <>
      <SettingsNote style={styles.hint}>{t('logins.hint')}</SettingsNote>
      <SettingsGroup>
        {logins.length === 0 && <EmptyNote text={t('logins.empty')} />}
        {logins.map(({ id, host, username, last_used_at }, index) => (
          <SettingsRow
            key={id}
            last={index === logins.length - 1}
            leading={<SiteIcon host={host} />}
            label={host ?? ''}
            detail={username ?? ''}
            value={lastUsedLabel(last_used_at, t)}
            onPress={() => openForm(id)}
          />
        ))}
      </SettingsGroup>
      {autofill && <AutofillRows autofill={autofill} />}
    </>
  );
}

/**
 * For cards and then bank accounts, lists the items followed by a row for adding one. That row is
 * dropped when the list has reached maxItems: with a limit of 2 and two cards, only the cards
 * remain. Keys start with the part because a card and a bank account could have the same id. The
 * contact row closes the group and is there in both cases, since the same form adds and edits it.
 */
function AutofillRows({ autofill }: { autofill: SavedAutofill }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <SettingsLabel>{t('logins.savedTitle')}</SettingsLabel>
      <SettingsGroup>
        {(['card', 'bank'] as const).flatMap((part) => [
          ...autofill[part].map((item) => (
            <SettingsRow
              key={`${part} ${item.id}`}
              icon={ICONS[part]}
              label={item.text}
              detail={itemDetail(t, item)}
              onPress={() => openForm(part, item.id)}
            />
          )),
          autofill[part].length < autofill.maxItems && (
            <SettingsRow
              key={`new ${part}`}
              leading={<Ionicons name={ICONS[part]} size={20} color={colors.textFaint} />}
              label={t(`logins.add_${part}`)}
              onPress={() => openForm(part)}
            />
          ),
        ])}
        <SettingsRow
          last
          icon={ICONS.contact}
          label={t(autofill.contact ? 'logins.contactLabel' : 'logins.add_contact')}
          detail={autofill.contact}
          onPress={() => openForm('contact')}
        />
      </SettingsGroup>
      <SettingsNote>{t('logins.savedHint')}</SettingsNote>
    </>
  );
}

const styles = StyleSheet.create({
  hint: { marginTop: 0, marginBottom: 16 },
});
