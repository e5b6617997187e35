import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { cacheChatImage } from '@/cache/media/chatImages';
import { prepareGeneratedFile, shareGeneratedFile } from '@/files/saving/generatedFiles';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { displayUri } from '@/platform/files/fileSystem';
import { imageSize } from '@/platform/pictures/imageSize';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSeenOnce } from '@/ui/layout/useSeenOnce';
import { useToast } from '@/ui/notices/useToast';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardButton } from '../CardButton';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { DeckTemplates, DeckTemplatesPlaceholder } from './DeckTemplates';
import { type DeckBody, deckShareName, deckViewerItem, slidesOf } from './deckRecords';
import { NoSlidePicture } from './NoSlidePicture';
import { StackedSlidePreview } from './StackedSlidePreview';
import { useDeck } from './useDeck';

const DEFAULT_RATIO = 16 / 9;

function usePictureRatio(uri: string | undefined): number {
  const [slideRatio, setSlideRatio] = useState(DEFAULT_RATIO);
  useEffect(() => {
    if (!uri) return;
    let unmounted = false;
    cacheChatImage(uri)
      .then(displayUri)
      .then(imageSize)
      .then(
        ({ width, height }) => {
          if (!unmounted && width > 0 && height > 0) setSlideRatio(width / height);
        },
        () => {},
      );
    return () => {
      unmounted = true;
    };
  }, [uri]);
  return slideRatio;
}

type DeckCardProps = { data: DeckBody; conversationId: string };

export function DeckCard({ data, conversationId }: DeckCardProps) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const look = cardStyles(colors);
  const toast = useToast();
  const viewer = useAttachmentViewer();
  const card = useRef<View>(null);
  const seen = useSeenOnce(card);
  const [sharing, setSharing] = useState(false);
  const { deck, template, templates, areTemplatesLoading, isRestyling, applyTemplate } = useDeck(
    data,
    conversationId,
  );

  const slides = slidesOf(deck).map((slide) => api.sandboxFileUrl(conversationId, slide));
  // The first slide gives the shape of all.
  const ratio = usePictureRatio(seen ? slides[0] : undefined);
  const shareName = deckShareName(data);
  const pptx = deck.pptx || '';
  // Downloads the file before the user shares it.
  useEffect(() => {
    if (seen && pptx) prepareGeneratedFile(conversationId, pptx, shareName).catch(() => {});
  }, [seen, conversationId, pptx, shareName]);

  if (!conversationId || !(slides.length || pptx)) return null;
  const viewerItem = deckViewerItem(deck, data, conversationId);
  const open = () => {
    if (viewerItem) viewer.open(viewerItem);
  };
  const share = () => {
    setSharing(true);
    shareGeneratedFile(conversationId, pptx, shareName)
      .catch(() => toast.info(t('computer.fileFailed')))
      .finally(() => setSharing(false));
  };
  const title = data.title || t('markdown.presentation');
  return (
    <CardFrame style={styles.card}>
      <View ref={card} collapsable={false} style={styles.header}>
        <Touchable disabled={!viewerItem} onPress={open} style={styles.title}>
          <Ionicons name="easel-outline" size={20} color={colors.accent} />
          <Text numberOfLines={1} style={[look.title, styles.name]}>
            {title}
          </Text>
        </Touchable>
        {pptx !== '' && (
          <CardButton icon="share-outline" label={t('markdown.share')} busy={sharing} onPress={share} />
        )}
        {viewerItem && <CardButton icon="expand-outline" label={t('markdown.fullscreen')} onPress={open} />}
      </View>
      {slides.length === 0 && (
        <View style={styles.noSlides}>
          <NoSlidePicture color={colors.textDim} />
        </View>
      )}
      {slides.length > 0 && (
        <View>
          <StackedSlidePreview
            key={slidesOf(deck).join('\n')}
            uris={slides}
            ratio={ratio}
            surface={scheme === 'dark' ? '#161616' : '#eef0f3'}
            onOpen={open}
            label={title}
          />
          {isRestyling && (
            <View style={styles.busy}>
              <Spinner color="#fff" />
            </View>
          )}
        </View>
      )}
      {areTemplatesLoading && <DeckTemplatesPlaceholder />}
      {templates.length > 0 && (
        <DeckTemplates
          templates={templates}
          current={template}
          busy={isRestyling}
          onChoose={(key) => void applyTemplate(key)}
        />
      )}
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%' },
  header: { minHeight: 52, flexDirection: 'row', alignItems: 'center' },
  title: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    paddingLeft: space.md,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
  },
  name: { flex: 1 },
  noSlides: { height: 72 },
  busy: {
    position: 'absolute',
    alignSelf: 'center',
    bottom: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 999,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
});
