import { createContext, useContext, useEffect, useMemo } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { chatImageUrl, isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { openAddress } from '@/platform/network/openAddress';
import { serviceAddress } from '@/render/links/shareViewerLinks';
import { newParser, withRoundQuotes } from '@/render/markdown/markdownParser';
import { fileMarkdown } from '@/render/markup/fileMarkdown';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { MessageMarkdown } from '@/render/message-text/MessageMarkdown';
import type { ElementRules } from '@/render/message-text/markdownDrawing';
import { useColumn } from '@/ui/layout/contentColumn';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useOtherSites } from '../useOtherSites';
import { fileMarkdownStyles } from './fileMarkdownStyles';
import { resolveNoteImageMarkdown } from './noteImages';

// Raw HTML stays text: a file is written by anybody.
const parser = withRoundQuotes(newParser()).set({ breaks: false });

const SIDE = 18;

const RULES: ElementRules = {
  image: ({ attributes: { src, alt } }) => (
    <FileMarkdownImage uri={String(src ?? '')} alt={String(alt ?? '')} />
  ),
};

const addressOfNoteImage = (fileId: string) => canonicalApiUrl(api.kbFileUrl(fileId));

function openLink(link: string) {
  if (/^https?:\/\//i.test(link) && !serviceAddress(link)) openAddress(link).catch(() => {});
}

/** Pictures on other sites are fetched once somebody wants them. */
const OtherSitesContext = createContext({ areShown: false, noteMissing() {} });

/** A markdown file as a page. */
export function FileMarkdown({ text }: { text: string }) {
  const { colors, fontScale } = useTheme();
  const { areShown, noteMissing, bar } = useOtherSites();
  const otherSites = useMemo(() => ({ areShown, noteMissing }), [areShown, noteMissing]);
  const column = useColumn();
  const markdown = useMemo(() => fileMarkdown(resolveNoteImageMarkdown(text, addressOfNoteImage)), [text]);
  return (
    <OtherSitesContext value={otherSites}>
      <ScrollView style={styles.page} contentContainerStyle={[styles.content, column]}>
        <MessageMarkdown
          markdownit={parser}
          style={fileMarkdownStyles(colors, fontScale)}
          rules={RULES}
          selectable
          onLinkPress={openLink}
        >
          {markdown}
        </MessageMarkdown>
      </ScrollView>
      {bar}
    </OtherSitesContext>
  );
}

/** A picture in a file. The service fetches those of other sites: that hides who looks, but not that somebody does. */
function FileMarkdownImage({ uri, alt }: { uri: string; alt?: string }) {
  const { colors } = useTheme();
  const { areShown, noteMissing } = useContext(OtherSitesContext);
  const address = chatImageUrl(uri);
  const isHere = address.startsWith('data:') || isOwnMediaUrl(address);
  const isElsewhere = !isHere && /^https?:/i.test(address);
  useEffect(() => {
    if (isElsewhere) noteMissing();
  }, [isElsewhere, noteMissing]);
  const { width: window } = useWindowDimensions();
  const width = Math.max(120, window - 2 * SIDE);
  const height = Math.min(420, Math.max(180, width * 0.72));
  if (!isHere && !(isElsewhere && areShown)) return <Text style={{ color: colors.textDim }}>{alt}</Text>;
  return (
    <CachedChatImage
      uri={address}
      resizeMode="contain"
      accessibilityLabel={alt}
      style={[styles.image, { width, height }]}
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignSelf: 'stretch' },
  content: { paddingHorizontal: SIDE, paddingTop: 8, paddingBottom: 32 },
  image: { maxWidth: '100%', marginVertical: 8, borderRadius: 12, backgroundColor: 'transparent' },
});
