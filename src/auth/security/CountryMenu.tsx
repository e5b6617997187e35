/*
 * Offers the countries that can be picked for a phone number in a sheet menu, each with its name
 * in the interface language and its calling code.
 */
import { copyLang } from '@/i18n/languages';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import type { DialRow } from '../phone/callingCodes';
import { pickableDials } from '../phone/phoneNumbers';

export function useCountryName(): (country: DialRow) => string {
  const language = copyLang(useUiLanguage());
  return ({ name }) => name[language];
}

type CountryMenuProps = {
  visible: boolean;
  /** Calling codes that can't be chosen. */
  closedDials: readonly string[] | undefined;
  chosen: DialRow;
  onChoose: (country: DialRow) => void;
  onClose: () => void;
};

export function CountryMenu({ visible, closedDials, chosen, onChoose, onClose }: CountryMenuProps) {
  const { t } = useTranslation();
  const nameOf = useCountryName();
  // The selected country is matched by `cc` and not by calling code, because countries can share
  // one: the United States and Canada both use +1, and both would be marked.
  const items = pickableDials(closedDials).map((country) => ({
    label: `${nameOf(country)} +${country.dial}`,
    selected: country.cc === chosen.cc,
    onPress: () => onChoose(country),
  }));
  return <SheetMenu visible={visible} title={t('security.country')} items={items} onClose={onClose} />;
}
