import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/api/api';
import { FileCardRow } from '@/files/cards/FileCardRow';
import { chatFileSubtitle, fileExtOf } from '@/files/cards/fileCardNames';
import { shareLibraryFile } from '@/files/saving/shareStoredFile';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { chatFileMenu, fileCacheVersion, fileSections, libraryFileRef } from './chatFileMenu';
import { type ConversationFile, deleteChatFile } from './useConversationFiles';

type ChatFilesSheetProps = {
  visible: boolean;
  conversationId: string;
  files: readonly ConversationFile[];
  onClose: () => void;
  /** The caller has to close the sheet. */
  onOpenFile: (file: ConversationFile) => void;
  /** Shows the message that the file came with. */
  onLocate?: (file: ConversationFile) => void;
  /** Asks who may open the file, and shares a link to it. */
  onShareAccess?: (file: ConversationFile) => void;
  onViewAll?: () => void;
};

export function ChatFilesSheet(props: ChatFilesSheetProps) {
  const { visible, conversationId, files, onClose, onOpenFile, onLocate, onShareAccess, onViewAll } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const toast = useToast();
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const [menu, setMenu] = useState<{ file: ConversationFile; anchor: MenuAnchor | null } | null>(null);
  const [sharing, setSharing] = useState<string | null>(null);
  const [fileToDelete, setFileToDelete] = useState<ConversationFile | null>(null);

  const share = async (file: ConversationFile, fileId: string) => {
    if (sharing) return;
    setSharing(file.id);
    await shareLibraryFile(libraryFileRef(file, fileId)).catch(() => toast.info(t('computer.fileFailed')));
    setSharing(null);
  };
  const menuOf = (file: ConversationFile) =>
    chatFileMenu(file, t, {
      share: (chosen, fileId) => void share(chosen, fileId),
      shareAccess: onShareAccess && ((chosen) => afterSheetClose(() => onShareAccess(chosen))),
      locate: onLocate,
      confirmDeletion: (chosen) => afterSheetClose(() => setFileToDelete(chosen)),
    });
  const openMenu = (file: ConversationFile) => (anchor: MenuAnchor) => setMenu({ file, anchor });
  const remove = async (file: ConversationFile) => {
    try {
      const remaining = await deleteChatFile(conversationId, file);
      if (!remaining.length) onClose();
    } catch {
      toast.error(t('fileCard.deleteFailed'));
    }
  };

  return (
    <BottomSheet
      visible={visible}
      onClose={onClose}
      showClose={false}
      scrollable={false}
      contentStyle={{ paddingBottom: bottom + 12 }}
    >
      <View style={styles.header}>
        <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
          {t('fileCard.files')}
        </Text>
        <Touchable
          rippleBorderless
          hitSlop={10}
          accessibilityLabel={t('common.close')}
          onPress={onClose}
          style={[styles.close, { backgroundColor: colors.surfaceAlt }]}
        >
          <Ionicons name="close" size={20} color={colors.textDim} />
        </Touchable>
      </View>
      <ScrollView bounces={false} overScrollMode="never" style={{ maxHeight: Math.round(height * 0.6) }}>
        {fileSections(files).map((section, index) => (
          <View key={section.heading} style={[styles.section, index > 0 && styles.sectionLater]}>
            <Text
              accessibilityRole="header"
              aria-level={2}
              style={[styles.heading, { color: colors.textDim }]}
            >
              {t(section.heading)}
            </Text>
            {section.files.map((file) => (
              <FileCardRow
                key={file.id}
                compact
                name={file.name}
                ext={file.type === 'app' ? undefined : fileExtOf(file.name, file.ext)}
                subtitle={chatFileSubtitle(t, file)}
                shimmer={file.id === sharing}
                icon={file.icon_url ? { icon_url: file.icon_url, icon_bg: file.icon_bg } : null}
                glyph={file.type === 'app' ? 'apps-outline' : null}
                leading={
                  file.type === 'image' && file.file_id ? (
                    <ChatFileThumb fileId={file.file_id} cacheVersion={fileCacheVersion(file)} />
                  ) : null
                }
                onOpen={() => onOpenFile(file)}
                onMenu={menuOf(file).length ? openMenu(file) : undefined}
              />
            ))}
          </View>
        ))}
      </ScrollView>
      {onViewAll && (
        <Touchable onPress={onViewAll} style={[styles.viewAll, { borderTopColor: colors.border }]}>
          <Ionicons name="folder-open-outline" size={19} color={colors.text} />
          <Text style={[styles.viewAllText, { color: colors.text }]}>{t('fileCard.viewAll')}</Text>
          <Ionicons name="chevron-forward" size={17} color={colors.textDim} />
        </Touchable>
      )}
      <SheetMenu
        visible={menu !== null}
        anchor={menu?.anchor}
        title={shownFileName(menu?.file.name)}
        items={menu ? menuOf(menu.file) : []}
        onClose={() => setMenu(null)}
      />
      <ConfirmSheet
        visible={fileToDelete !== null}
        title={t('fileCard.deleteConfirm')}
        message={shownFileName(fileToDelete?.name)}
        messageLines={2}
        confirmLabel={t('fileCard.delete')}
        onClose={() => setFileToDelete(null)}
        onConfirm={() => fileToDelete && void remove(fileToDelete)}
      />
    </BottomSheet>
  );
}

function ChatFileThumb({ fileId, cacheVersion }: { fileId: string; cacheVersion: string }) {
  const { colors } = useTheme();
  return (
    <RetryingImage
      uri={api.kbThumbUrl(fileId, cacheVersion)}
      containerStyle={[styles.thumb, { backgroundColor: colors.surfaceAlt }]}
    />
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 12 },
  title: { flex: 1, fontSize: 17, lineHeight: 23, fontWeight: '600' },
  close: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  section: { gap: 8 },
  sectionLater: { marginTop: 14 },
  heading: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  thumb: { width: 34, height: 34, borderRadius: 8 },
  viewAll: {
    minHeight: 52,
    marginTop: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  viewAllText: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '500' },
});
