/*
 * Shows a mini app as a card that opens it on a tap and, if asked for, offers to have the
 * assistant improve it. The address is trimmed and checked before anything is drawn, and the same
 * trimmed values go to both actions. Without a usable address the component draws nothing.
 */
import { StyleSheet, View } from 'react-native';
import { useWorkIcon } from '@/files/icons/workIcons';
import { useCopy } from '@/i18n/useCopy';
import type { AppBody } from '@/render/markup/cardTags';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { appSite, isSafeApp } from './appSite';
import { CardFrame, LONG_PRESS_MS } from './CardFrame';
import { CardRow } from './CardRow';
import { cardStyles } from './cardStyles';
import { improveApp } from './improveApp';
import { OpenLabel } from './OpenLabel';
import { openApp } from './openApp';
import { WorkTile } from './WorkTile';

const COPY = {
  en: { title: 'Mini app', kind: 'App', open: 'Open', improve: 'AI improve' },
  'zh-CN': { title: '小应用', kind: '应用', open: '打开', improve: 'AI 改进' },
  'zh-TW': { title: '小應用', kind: '應用', open: '開啟', improve: 'AI 改進' },
};

type AppShareCardProps = {
  data: AppBody;
  /** Adds a button that asks the assistant to improve the app. */
  improvable?: boolean;
  /**
   * Sent along with a request to improve the app, as null if there is none.
   */
  conversationId?: string | null;
  /**
   * Applies to the upper row only, not to the improve button.
   */
  onLongPress?: () => void;
};

export function AppShareCard({ data, improvable = false, conversationId, onLongPress }: AppShareCardProps) {
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  const look = cardStyles(colors);
  // Trimmed first, so that an address of blanks counts as missing in the check below.
  const url = data.url.trim();
  const id = data.id?.trim() ?? '';
  // Hooks must run in the same order on each render, so this one stands before the early return
  // and may be called with an empty id.
  const icon = useWorkIcon('app', id);
  // An app that is still being built has a card of its own, which shows its progress.
  if (!url || !isSafeApp(url) || data.jobId) return null;

  // `||` rather than `??`, so that an empty title takes the translated one too.
  const title = (data.title || copy.title).trim();
  const open = () => openApp({ url, title, id });
  // A missing token is sent as an empty string, but a missing conversation as null.
  const improve = () =>
    improveApp({ id, token: data.token ?? '', title, url, origin_conversation_id: conversationId ?? null });

  // The two touch areas lie side by side in the frame rather than one inside the other, so a tap
  // on the button doesn't also open the app. The button needs an id as well as `improvable`,
  // because the request names the app by it. If `appSite` gives an empty text, `filter` drops it
  // and no lone dot follows the kind.
  return (
    <CardFrame>
      <Touchable onPress={open} onLongPress={onLongPress} delayLongPress={LONG_PRESS_MS}>
        <CardRow
          leading={<WorkTile icon={icon} glyph="browsers-outline" />}
          title={title}
          facts={[copy.kind, appSite(url)].filter(Boolean).join(' · ')}
          trailing={<OpenLabel label={copy.open} />}
        />
      </Touchable>
      {improvable && id !== '' && (
        <>
          <View style={look.rule} />
          <Touchable accessibilityLabel={copy.improve} onPress={improve} style={styles.improve}>
            <Ionicons name="sparkles" size={16} color={colors.textDim} />
            <Text style={look.value}>{copy.improve}</Text>
          </Touchable>
        </>
      )}
    </CardFrame>
  );
}

/**
 * The button has no height of its own from a `CardRow`, so it gets 44, enough for a finger.
 */
const styles = StyleSheet.create({
  improve: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
});
