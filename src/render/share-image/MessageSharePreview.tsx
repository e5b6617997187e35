import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { dateFormatter, WHOLE_DATE } from '@/i18n/dateFormatters';
import type { UiLanguage } from '@/i18n/languages';
import { useTranslation } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { EdgeSwipeBackView } from '@/ui/pages/EdgeSwipeBackView';
import { labelWidth } from '@/ui/sheets/buttonFit';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { CaptureFrame } from './CaptureFrame';
import { SHARE_CARD_MAX_WIDTH, ShareCard, shareContentWidth } from './ShareCard';
import { shareLangIndex } from './shareBlocks';
import { type ShareImageItem, shareItems } from './shareItems';
import { ShareLoadContext } from './shareLoadRegistry';
import { useShareImage } from './useShareImage';

export type MessageSharePreviewProps = {
  visible: boolean;
  messages: readonly ShareImageItem[];
  title: string;
  brand: string;
  date?: unknown;
  saveLabel?: string;
  shareLabel?: string;
  linkLabel?: string;
  onShareLink?: () => void;
  onClose: () => void;
  onSaved?: () => void;
  onError?: () => void;
};

const HEADER_MARGINS = 96;

function shareDate(date: unknown, language: UiLanguage): string {
  const day = parseTs(typeof date === 'number' ? new Date(date) : date) ?? new Date();
  return dateFormatter(language, WHOLE_DATE)?.format(day) ?? '';
}

/**
 * Shows messages as an image before it is saved or shared. `shareMarkdown.ts` prepares their texts, `ShareCard`
 * renders them, and `captureImage` waits until all pictures have loaded.
 */
export function MessageSharePreview(props: MessageSharePreviewProps) {
  const { visible, messages, onClose } = props;
  // The messages stay visible while the preview slides away.
  const [lastMessages, setLastMessages] = useState(messages);
  if (visible && messages.length && messages !== lastMessages) setLastMessages(messages);
  return (
    <StableModal visible={visible} animationType="slide" onRequestClose={onClose}>
      <EdgeSwipeBackView fullScreen onBack={onClose}>
        <Preview {...props} messages={lastMessages} />
      </EdgeSwipeBackView>
    </StableModal>
  );
}

function Preview(props: MessageSharePreviewProps) {
  const { messages, title, brand, date, saveLabel, shareLabel, linkLabel, onShareLink, onClose } = props;
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { top, bottom, left, right } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const { picture, isHalved, loadingParts, busy, save, share } = useShareImage(props);
  const langIndex = shareLangIndex(i18n.language);
  const { items, cut } = useMemo(() => shareItems(messages, i18n.language), [messages, i18n.language]);

  const fontFactor = useFontFactor();
  const hasRoomForLink = labelWidth(title + (linkLabel ?? ''), fontFactor) <= width - HEADER_MARGINS;
  const linkButton = onShareLink && linkLabel && (
    <Touchable
      disabled={busy !== null}
      accessibilityLabel={linkLabel}
      onPress={onShareLink}
      style={[styles.link, busy !== null && styles.off]}
    >
      <Ionicons name="link-outline" size={16} color={colors.textDim} />
      <Text numberOfLines={2} style={[styles.linkText, { color: colors.textDim }]}>
        {linkLabel}
      </Text>
    </Touchable>
  );
  const linkIconButton = onShareLink && linkLabel && (
    <IconButton name="link-outline" label={linkLabel} disabled={busy !== null} onPress={onShareLink} />
  );
  return (
    <View
      style={[
        styles.page,
        { paddingTop: top, paddingLeft: left, paddingRight: right, backgroundColor: colors.bg },
      ]}
    >
      <ScreenHeader
        inModal
        title={title}
        onBack={onClose}
        oneButton={!hasRoomForLink}
        right={hasRoomForLink ? linkButton : linkIconButton}
      />
      <ScrollView style={{ backgroundColor: colors.surface }} contentContainerStyle={styles.scroll}>
        <View style={styles.shadow}>
          <View style={styles.frame}>
            <ShareLoadContext value={loadingParts}>
              <CaptureFrame ref={picture} isHalved={isHalved}>
                <ShareCard
                  items={items}
                  isCut={cut}
                  brand={brand}
                  langIndex={langIndex}
                  date={shareDate(date, i18n.language)}
                  moreText={t('chat.shareImageMore')}
                  width={shareContentWidth(width)}
                />
              </CaptureFrame>
            </ShareLoadContext>
          </View>
        </View>
      </ScrollView>
      <View style={[styles.bar, { borderTopColor: colors.border, paddingBottom: Math.max(12, bottom) }]}>
        <BarButton
          icon="download-outline"
          label={saveLabel ?? t('chat.saveToPhotos')}
          running={busy === 'save'}
          disabled={busy !== null || !items.length}
          color={colors.text}
          background={colors.surfaceAlt}
          onPress={save}
        />
        <BarButton
          icon="share-outline"
          label={shareLabel ?? t('chat.share')}
          running={busy === 'share'}
          disabled={busy !== null || !items.length}
          color={colors.onInk}
          background={colors.ink}
          onPress={share}
        />
      </View>
    </View>
  );
}

type BarButtonProps = {
  icon: IconName;
  label: string;
  running: boolean;
  disabled: boolean;
  color: string;
  background: string;
  onPress: () => void;
};

function BarButton({ icon, label, running, disabled, color, background, onPress }: BarButtonProps) {
  return (
    <Touchable
      disabled={disabled}
      accessibilityLabel={label}
      accessibilityState={{ disabled, busy: running }}
      onPress={onPress}
      style={[styles.button, { backgroundColor: background }, disabled && !running && styles.off]}
    >
      {running ? (
        <Spinner color={color} />
      ) : (
        <>
          <Ionicons name={icon} size={18} color={color} />
          <Text numberOfLines={2} style={[styles.buttonText, { color }]}>
            {label}
          </Text>
        </>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  off: { opacity: 0.45 },
  link: { minHeight: 44, maxWidth: 120, flexDirection: 'row', alignItems: 'center', gap: 4 },
  linkText: { flexShrink: 1, fontSize: 14, fontWeight: '500' },
  scroll: { padding: 16, alignItems: 'center' },
  shadow: {
    width: '100%',
    maxWidth: SHARE_CARD_MAX_WIDTH,
    borderRadius: 16,
    boxShadow: '0px 4px 18px rgba(0,0,0,0.1)',
  },
  frame: { borderRadius: 16, overflow: 'hidden' },
  bar: {
    flexDirection: 'row',
    gap: 10,
    paddingTop: 10,
    paddingHorizontal: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  button: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 12,
  },
  buttonText: { flexShrink: 1, fontSize: 16, fontWeight: '600', textAlign: 'center' },
});
