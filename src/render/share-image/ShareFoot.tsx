import { create } from 'qrcode/lib/core/qrcode';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { config } from '@/config';
import { parseUrl } from '@/lib/parseUrl';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PictureText as Text } from '@/ui/text/Text';
import { type ShareLangIndex, shareText } from './shareBlocks';
import { SHARE_FOOT_COPY, SHARE_PALETTE } from './shareStyle';

const LOGO_PATH = 'M512 307a205 205 0 1 0 0 410a205 205 0 1 0 0-410ZM607 607L700 700';

export const BrandMark = ({ size }: { size: number }) => (
  <Svg width={size} height={size} viewBox="0 0 1024 1024">
    <Rect width={1024} height={1024} rx={228} fill={SHARE_PALETTE.text} />
    <Path
      d={LOGO_PATH}
      transform="translate(512 512) scale(1.22) translate(-512 -512)"
      fill="none"
      stroke="#ffffff"
      strokeWidth={118}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

export const SHARE_SITE = parseUrl(config.webOrigin)?.host.replace(/^www\./, '') ?? '';
const SITE_PATHS = ['', '/tw', '/en'] as const;

const QR_SIZE = 78;
const QR_MARGIN = 2;

function qrCode(address: string): { path: string; size: number } | null {
  try {
    const { size, data } = create(address).modules;
    const path = Array.from(data, (dark, index) =>
      dark ? `M${(index % size) + QR_MARGIN} ${Math.floor(index / size) + QR_MARGIN}h1v1h-1z` : '',
    ).join('');
    return { path, size: size + 2 * QR_MARGIN };
  } catch {
    return null;
  }
}

type ShareFootProps = {
  brand: string;
  langIndex: ShareLangIndex;
  showsLabel: boolean;
};

export const ShareFoot = memo(({ brand, langIndex, showsLabel }: ShareFootProps) => {
  const code = SHARE_SITE ? qrCode(`https://${SHARE_SITE}${SITE_PATHS[langIndex]}`) : null;
  return (
    <>
      <View style={styles.panel}>
        <View style={styles.about}>
          <View style={styles.row}>
            <BrandMark size={28} />
            <Text numberOfLines={1} style={styles.brand}>
              {brand}
            </Text>
          </View>
          <Text style={styles.tagline}>{shareText(SHARE_FOOT_COPY.tagline, langIndex)}</Text>
          <Text style={styles.features}>{shareText(SHARE_FOOT_COPY.features, langIndex)}</Text>
          <View style={[styles.row, styles.site]}>
            <Ionicons name="globe-outline" size={14} color={SHARE_PALETTE.text} />
            <Text numberOfLines={1} style={styles.host}>
              {SHARE_SITE}
            </Text>
          </View>
        </View>
        {code && (
          <View style={styles.scan}>
            <View style={styles.tile}>
              <Svg width={QR_SIZE} height={QR_SIZE} viewBox={`0 0 ${code.size} ${code.size}`}>
                <Path d={code.path} fill={SHARE_PALETTE.text} />
              </Svg>
            </View>
            <Text numberOfLines={1} style={styles.scanText}>
              {shareText(SHARE_FOOT_COPY.scan, langIndex)}
            </Text>
          </View>
        )}
      </View>
      {showsLabel && <Text style={styles.label}>{shareText(SHARE_FOOT_COPY.label, langIndex)}</Text>}
    </>
  );
});

const { text, sub, faint, promo, bg } = SHARE_PALETTE;

const styles = StyleSheet.create({
  panel: {
    marginTop: 28,
    padding: 18,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    borderRadius: 16,
    backgroundColor: promo,
  },
  about: { flex: 1, minWidth: 0 },
  row: { flexDirection: 'row', alignItems: 'center' },
  brand: { flexShrink: 1, marginLeft: 8, color: text, fontSize: 16, fontWeight: 'bold' },
  tagline: { marginTop: 11, color: sub, fontSize: 13, lineHeight: 18, fontWeight: '500' },
  features: { marginTop: 2, color: faint, fontSize: 11, lineHeight: 15 },
  site: { marginTop: 9 },
  host: { flexShrink: 1, marginLeft: 4, color: text, fontSize: 14, fontWeight: '600' },
  scan: { alignItems: 'center' },
  tile: { width: 86, height: 86, padding: 4, borderRadius: 10, backgroundColor: bg },
  scanText: { maxWidth: 102, marginTop: 6, color: sub, fontSize: 11, fontWeight: '500' },
  label: { marginTop: 12, color: faint, fontSize: 10, lineHeight: 14, textAlign: 'center' },
});
