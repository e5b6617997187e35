import { LinearGradient } from 'expo-linear-gradient';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PictureText as Text } from '@/ui/text/Text';
import { LightThemeScope } from '@/ui/theme/ThemeProvider';
import { BrandMark, SHARE_SITE, ShareFoot } from './ShareFoot';
import { ShareThumbs } from './ShareImage';
import { ShareMarkdown } from './ShareMarkdown';
import type { ShareLangIndex } from './shareBlocks';
import type { ShareImageItem } from './shareItems';
import { SHARE_PALETTE } from './shareStyle';

export const SHARE_CARD_MAX_WIDTH = 420;
/** Taller images don't fit into a phone's memory. */
export const SHARE_BODY_MAX_HEIGHT = 4800;

const INSET = 22;
const SCREEN_MARGIN = 16;

export const shareContentWidth = (windowWidth: number): number =>
  Math.min(SHARE_CARD_MAX_WIDTH, Math.max(240, windowWidth - 2 * SCREEN_MARGIN)) - 2 * INSET;

type ShareCardProps = {
  items: readonly ShareImageItem[];
  /** The messages are too long for the image, which shows only their beginning. */
  isCut: boolean;
  brand: string;
  langIndex: ShareLangIndex;
  date: string;
  moreText: string;
  width: number;
};

const keyAt = (index: number) => `message ${index}`;

export const ShareCard = memo((props: ShareCardProps) => {
  const { items, isCut, brand, langIndex, date, moreText, width } = props;
  const [height, setHeight] = useState(0);
  /** The drawn messages are higher than the image. */
  const isClipped = height > SHARE_BODY_MAX_HEIGHT;
  return (
    <LightThemeScope>
      <View style={styles.card}>
        <View style={styles.header}>
          <BrandMark size={30} />
          <View style={styles.names}>
            <Text numberOfLines={1} style={styles.brand}>
              {brand}
            </Text>
            <Text numberOfLines={1} style={styles.site}>
              {SHARE_SITE}
            </Text>
          </View>
          <Text style={styles.date}>{date}</Text>
        </View>
        <View style={styles.rule} />
        <View style={styles.clip}>
          <View onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
            {items.map((item, index) => (
              // A shortened question stands closer to its answer.
              <View key={keyAt(index)} style={index > 0 && { marginTop: items[index - 1]?.clamp ? 14 : 22 }}>
                {item.mine ? (
                  <OwnMessage {...item} />
                ) : (
                  <Message item={item} width={width} langIndex={langIndex} />
                )}
              </View>
            ))}
          </View>
          {isClipped && <LinearGradient colors={['#ffffff00', SHARE_PALETTE.bg]} style={styles.fade} />}
        </View>
        {(isClipped || isCut) && (
          <>
            <Text style={styles.dots}>……</Text>
            <Text style={styles.more}>{moreText}</Text>
          </>
        )}
        <ShareFoot brand={brand} langIndex={langIndex} showsLabel={items.some(({ markdown }) => markdown)} />
      </View>
    </LightThemeScope>
  );
});

function OwnMessage({ text, images = [], clamp }: ShareImageItem) {
  return (
    <View style={styles.own}>
      {images.length > 0 && <ShareThumbs uris={images} />}
      {text ? (
        <View style={styles.bubble}>
          <Text numberOfLines={clamp} style={styles.ownText}>
            {text}
          </Text>
        </View>
      ) : null}
    </View>
  );
}

type MessageProps = { item: ShareImageItem; width: number; langIndex: ShareLangIndex };

function Message({ item: { sender, text = '', markdown, images = [] }, width, langIndex }: MessageProps) {
  return (
    <>
      {sender ? <Text style={styles.sender}>{sender}</Text> : null}
      {images.length > 0 && (
        <View style={styles.thumbs}>
          <ShareThumbs start uris={images} />
        </View>
      )}
      {markdown ? (
        <ShareMarkdown text={text} width={width} langIndex={langIndex} />
      ) : (
        <Text style={styles.text}>{text}</Text>
      )}
    </>
  );
}

const { bg, text, sub, faint, rule, soft } = SHARE_PALETTE;

const styles = StyleSheet.create({
  card: {
    paddingTop: INSET,
    paddingHorizontal: INSET,
    paddingBottom: 20,
    backgroundColor: bg,
    pointerEvents: 'none',
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  names: { flex: 1, minWidth: 0 },
  brand: { color: text, fontSize: 16, lineHeight: 20, fontWeight: 'bold' },
  site: { color: faint, fontSize: 11, lineHeight: 14 },
  date: { color: faint, fontSize: 13 },
  rule: { height: 1, marginTop: 16, marginBottom: 20, backgroundColor: rule },
  clip: { maxHeight: SHARE_BODY_MAX_HEIGHT, overflow: 'hidden' },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 64 },
  dots: { marginTop: 8, color: sub, fontSize: 16, textAlign: 'center' },
  more: { marginTop: 4, color: faint, fontSize: 13, textAlign: 'center' },
  own: { alignItems: 'flex-end', gap: 6 },
  bubble: {
    maxWidth: '84%',
    paddingHorizontal: 14,
    paddingVertical: 9,
    borderRadius: 14,
    backgroundColor: soft,
  },
  ownText: { color: text, fontSize: 16, lineHeight: 23 },
  sender: { marginBottom: 6, color: faint, fontSize: 13, fontWeight: '600' },
  thumbs: { marginBottom: 8 },
  text: { color: text, fontSize: 16, lineHeight: 25 },
});
