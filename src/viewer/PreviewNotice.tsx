import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { fileExtOf, fileKindGlyph, fileSubtitle } from '@/files/cards/fileCardNames';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ViewerBackdropContext, ViewerFileNameContext } from './ViewerTheme';
import { VIEWER_COPY } from './viewerCopy';

type PreviewNoticeProps = {
  name: string;
  message: string;
  /** True: the file's name is the heading. False: the message is. */
  showName?: boolean;
  /** Screen readers speak the message at once. */
  alert?: boolean;
  onRetry?: () => void;
  onOpen?: () => void;
};

export function PreviewNotice({
  name,
  message,
  showName = true,
  alert = false,
  onRetry,
  onOpen,
}: PreviewNoticeProps) {
  const { t } = useTranslation();
  const copy = useCopy(VIEWER_COPY);
  const { colors } = useTheme();
  const backdrop = useContext(ViewerBackdropContext);
  const ext = fileExtOf(name);
  const title = shownFileName(name);
  const isNamed = showName && title !== '';
  const subtitle = isNamed ? message : ext && fileSubtitle(t, ext);
  const role = alert ? 'alert' : undefined;
  return (
    <View style={[styles.page, { backgroundColor: backdrop ?? colors.bg }]}>
      <View style={[styles.card, { borderColor: colors.menuBorder, backgroundColor: colors.menuBorder }]}>
        <Ionicons name={fileKindGlyph(ext)} size={26} color={colors.textDim} />
      </View>
      <Text
        numberOfLines={2}
        accessibilityRole={isNamed ? undefined : role}
        style={[styles.title, { color: colors.text }]}
      >
        {isNamed ? title : message}
      </Text>
      {subtitle ? (
        <Text
          accessibilityRole={isNamed ? role : undefined}
          style={[styles.subtitle, { color: colors.textDim }]}
        >
          {subtitle}
        </Text>
      ) : null}
      {(onRetry || onOpen) && (
        <View style={styles.buttons}>
          {onRetry && <PillButton label={t('common.retry')} onPress={onRetry} />}
          {onOpen && <PillButton primary label={copy.openOther} onPress={onOpen} />}
        </View>
      )}
    </View>
  );
}

type NoticeActions = { onRetry?: () => void; onOpen?: () => void };

export function PreviewFailure(actions: NoticeActions) {
  const { t } = useTranslation();
  const name = useContext(ViewerFileNameContext);
  return <PreviewNotice name={name} showName={false} alert message={t('files.previewFailed')} {...actions} />;
}

/** If loading has failed and is tried again by itself (`isRetrying`), shows the failure meanwhile. */
export const PreviewPending = ({ isRetrying, ...actions }: NoticeActions & { isRetrying: boolean }) =>
  isRetrying ? <PreviewFailure {...actions} /> : <LateSpinner after={300} />;

/** Lies above a viewer that has nothing to show yet. */
export const PreviewSpinner = () => (
  <View style={styles.spinner}>
    <LateSpinner after={300} />
  </View>
);

export function PreviewGone({ name, status }: { name: string; status: number }) {
  const { t } = useTranslation();
  const message = status === 410 ? t('chat.fileExpired') : t('files.fileDeleted');
  return <PreviewNotice name={name} alert message={message} />;
}

export function PreviewUnsupported({ name, onOpen }: { name: string; onOpen?: () => void }) {
  const { t } = useTranslation();
  return <PreviewNotice name={name} message={t('files.previewUnsupported')} onOpen={onOpen} />;
}

const styles = StyleSheet.create({
  spinner: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  page: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center', padding: 32 },
  card: {
    width: 56,
    height: 72,
    borderRadius: 10,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    transform: [{ rotate: '-6deg' }],
  },
  title: { marginTop: 22, fontSize: 16, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
  subtitle: { marginTop: 4, fontSize: 13, lineHeight: 19, textAlign: 'center' },
  buttons: {
    marginTop: 20,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
  },
});
