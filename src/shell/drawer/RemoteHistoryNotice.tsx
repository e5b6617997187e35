/*
 * Shows a line above the chats when `remote` reports history elsewhere: plain text if it can't be
 * reached, or a button with the number of chats if consent is required. Pressing the button asks
 * for consent through `askCrossSite`; the notice itself doesn't load the chats.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { appSiteOn } from '@/api/origins/networkHints';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { useTranslation } from '@/i18n/translation';
import { askCrossSite } from '@/settings/cross-site/crossSiteConsent';
import { Touchable } from '@/ui/controls/Touchable';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type RemoteHistoryNoticeProps = { remote: ThreadsPage['remote']; ownerId: string };

/** For chats that are stored in the other region (mainland or international). */
export function RemoteHistoryNotice({ remote, ownerId }: RemoteHistoryNoticeProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const toast = useToast();
  const [asking, setAsking] = useState(false);
  const text = [styles.text, { color: colors.textDim }];

  // The early returns must stay below the hooks, which React needs in the same order at each
  // render.
  if (!appSiteOn() || !remote) return null;
  if (remote.state === 'unavailable') return <Text style={text}>{t('settings.crossSiteUnavailable')}</Text>;
  // A missing count is taken as 0, and then there is nothing to ask for.
  const count = remote.count ?? 0;
  if (remote.state !== 'consent_required' || count <= 0) return null;

  const ask = async () => {
    // A second tap can come before the button is drawn as disabled.
    if (asking) return;
    setAsking(true);
    const answer = await askCrossSite(ownerId);
    setAsking(false);
    // Other answers, such as a refusal, bring no message here.
    if (answer === 'unavailable') toast.error(t('settings.aiDataSharingFailed'));
  };
  return (
    <Touchable hitSlop={8} disabled={asking} accessibilityState={{ disabled: asking }} onPress={ask}>
      <Text style={text}>{t('settings.crossSiteHistory', { count })}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({ text: { fontSize: 13, paddingVertical: 6, paddingHorizontal: 16 } });
