/*
 * Shows the app or file of a post, either as a card in a list or across the width of the post's
 * page. PostMedia picks the button's action and the variant; mediaLayout then derives the form and
 * the picture's height from the post, the width and the page's shape. Picture reports the size of
 * a loaded page to usePageShape, and the new shape leads to a new height. The layers are drawn in
 * order: picture, tap area, then the bar with its button.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { useCommunityActions } from '@/community/posts/useCommunityActions';
import { fileTypeLabel, useCommunityStrings } from '@/community/texts/communityStrings';
import { humanSize } from '@/files/fileSize';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileBar } from './FileBar';
import { type MediaAction, MediaBar } from './MediaBar';
import { cardPictureHeight, isWidePage, mediaForm, mediaName, pagePictureHeight } from './mediaLayout';
import { Picture } from './Picture';
import { usePageShape } from './usePageShape';

/** Width of the last measured card. New cards start with this width, so that their height doesn't jump. */
let cardWidth = 300;

type PostMediaProps = {
  post: CommunityPost;
  variant?: 'card' | 'page';
  /**
   * Counts only for the card, where it replaces opening the target. The page variant ignores it.
   */
  onPress?: () => void;
};

export default function PostMedia({ post, variant = 'card', onPress }: PostMediaProps) {
  const strings = useCommunityStrings();
  const { remix, openTarget } = useCommunityActions();
  const open = () => openTarget(post);
  const isApp = mediaForm(post) === 'app';
  // The button of an app remixes it, while a tap on its picture can still open it. For files the
  // button opens the target.
  const action = isApp
    ? { label: strings.remix, onPress: () => remix(post) }
    : { label: strings.view, onPress: open };
  return variant === 'page' ? (
    <PageMedia post={post} action={action} onPress={open} />
  ) : (
    <CardMedia post={post} action={action} onPress={onPress ?? open} />
  );
}

type MediaProps = { post: CommunityPost; action: MediaAction; onPress: () => void };

function CardMedia({ post, action, onPress }: MediaProps) {
  const { appFrom } = useCommunityStrings();
  const { colors } = useTheme();
  // Only the first render takes the shared width; later changes come from measure.
  const [width, setWidth] = useState(cardWidth);
  const { shape, onPageSize } = usePageShape(post);
  const form = mediaForm(post);
  // Can be 0, and then the picture is left out, which also avoids dividing by zero in aspectRatio.
  // As the box is sized by ratio, it keeps its shape even while the width is still a guess.
  const height = cardPictureHeight(form, width, shape);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    // A layout width of 0 is ignored, as it would spoil the start of later cards. After one card
    // measures 358, the next one starts with 358 instead of 300.
    cardWidth = nativeEvent.layout.width || cardWidth;
    setWidth(cardWidth);
  };
  // These forms carry their bar below the picture, inside a border. An app's bar lies on the
  // picture instead, and the remaining forms have no bar in the card.
  const hasFileBar = form === 'document' || form === 'bare';
  return (
    <View
      onLayout={measure}
      style={[styles.frame, hasFileBar && [styles.bordered, { borderColor: colors.border }]]}
    >
      {height > 0 && (
        <View
          style={[
            styles.clip,
            { aspectRatio: width / height },
            hasFileBar && [styles.line, { borderBottomColor: colors.border }],
          ]}
        >
          <Picture
            post={post}
            width={width}
            height={height}
            pageAspectRatio={shape}
            onPageSize={onPageSize}
          />
        </View>
      )}
      <TapArea post={post} action={action} onPress={onPress} />
      {hasFileBar && <FileBar post={post} action={action} />}
      {form === 'app' && (
        <MediaBar
          overPicture
          icon={<Ionicons name="code-slash-outline" size={18} color="#fff" />}
          title={appFrom}
          action={action}
        />
      )}
    </View>
  );
}

/** Makes the whole picture tappable. Lies beside the bar's button, because buttons must not contain each other. */
function TapArea({ post, action, onPress }: MediaProps) {
  // Uses || so that an empty title also falls back to the button's label. The area fills the
  // nearest frame; it must come after the picture and before the bar, or it would cover the
  // button.
  return (
    <Touchable accessibilityLabel={post.title || action.label} onPress={onPress} style={styles.opener} />
  );
}

function PageMedia({ post, action, onPress }: MediaProps) {
  const { previewAll } = useCommunityStrings();
  const { colors } = useTheme();
  const window = useWindowDimensions();
  // 0 means not measured yet.
  const [measured, setMeasured] = useState(0);
  const { shape, onPageSize } = usePageShape(post);
  const form = mediaForm(post);
  // Stands after the hooks on purpose: a return before them would change their number if the form
  // changed between renders.
  if (form === 'bare')
    return (
      <View style={[styles.frame, styles.bordered, styles.alone, { borderColor: colors.border }]}>
        <FileBar showSize post={post} action={action} />
      </View>
    );
  // The first render has no measurement and takes the width of the window, which is right if the
  // page fills it; onLayout then corrects it.
  const width = measured || window.width;
  const height = pagePictureHeight(form, width, shape);
  // A wide page gets no shadow at its lower edge, and its pill sits at 12 instead of 20 from the
  // bottom.
  const isWide = isWidePage(form, shape);
  return (
    <View onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.width)}>
      <View style={[styles.clip, { height }]}>
        <Picture post={post} width={width} height={height} pageAspectRatio={shape} onPageSize={onPageSize} />
        {form !== 'picture' && !isWide && (
          <LinearGradient colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.18)']} style={styles.fade} />
        )}
        <TapArea post={post} action={action} onPress={onPress} />
        {form !== 'picture' && (
          <View style={[styles.pillPlace, { bottom: isWide ? 12 : 20 }]}>
            <View style={styles.pill}>
              <Ionicons name="expand-outline" size={16} color="#fff" />
              <Text style={styles.pillText}>{previewAll}</Text>
            </View>
          </View>
        )}
      </View>
      <PageBar>
        {form === 'document' ? (
          <FileBar showSize post={post} action={action} />
        ) : (
          <NameBar post={post} action={action} />
        )}
      </PageBar>
    </View>
  );
}

function PageBar({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.pageBar, styles.line, { borderBottomColor: colors.border }]}>{children}</View>;
}

/**
 * The key type admits null and undefined so that a missing file type can be looked up without a
 * check. Types not listed here get the document icon.
 */
const TYPE_ICONS: ReadonlyMap<string | null | undefined, IconName> = new Map([
  ['image', 'image-outline'],
  ['video', 'videocam-outline'],
]);

/**
 * The bar below apps and pictures on the page; documents use FileBar instead. An app shows a fixed
 * title and no subtitle. A file shows its name, then its type and size, and a missing or zero size
 * drops out together with its ' · '.
 */
function NameBar({ post, action }: Omit<MediaProps, 'onPress'>) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { kind, file } = post;
  const isApp = kind === 'app';
  const icon = isApp ? 'code-slash-outline' : (TYPE_ICONS.get(file?.type) ?? 'document-text-outline');
  const size = file?.size ? humanSize(file.size) : '';
  return (
    <MediaBar
      icon={<Ionicons name={icon} size={20} color={colors.textDim} />}
      title={isApp ? strings.appFrom : mediaName(post)}
      subtitle={isApp ? '' : [fileTypeLabel(file?.type, strings), size].filter(Boolean).join(' · ')}
      action={action}
    />
  );
}

/**
 * The frame clips what overflows, so the negative outlineOffset draws the focus outline inside,
 * where it stays visible. The shadow and the pill lie above the tap area on the page and need
 * pointerEvents 'none', or a tap on them wouldn't open anything.
 */
const styles = StyleSheet.create({
  frame: { borderRadius: radius.md, overflow: 'hidden' },
  bordered: { borderWidth: 1 },
  alone: { marginHorizontal: 16, marginVertical: 12 },
  clip: { overflow: 'hidden' },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
  opener: { ...StyleSheet.absoluteFill, outlineOffset: -2 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 120, pointerEvents: 'none' },
  pillPlace: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: radius.pill,
    backgroundColor: 'rgba(28,28,32,0.78)',
  },
  pillText: { fontSize: 14, lineHeight: 18, fontWeight: '500', color: '#fff' },
  pageBar: { paddingHorizontal: 6 },
});
