import { useAuth } from '@/auth/AuthProvider';
import { inlineCopy } from '@/i18n/inlineCopy';
import { useCopy } from '@/i18n/useCopy';
import { useIsMounted } from '@/lib/useIsMounted';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { shareText } from '@/platform/system/shareText';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';

const COPY = inlineCopy({
  en: {
    copy: 'Copy link',
    openElsewhere: 'Open in another app',
    copied: 'Link copied',
    failed: 'Something went wrong',
  },
  'zh-CN': {
    copy: '复制链接',
    openElsewhere: '用其他应用打开',
    copied: '链接已复制',
    failed: '操作失败，请重试',
  },
  'zh-TW': {
    copy: '複製連結',
    openElsewhere: '用其他應用程式開啟',
    copied: '連結已複製',
    failed: '操作失敗，請重試',
  },
});

export type AppLink = { readonly title: string; readonly url: string };

type AppShareSheetProps = { target: AppLink | null; onClose: () => void };

/** For apps of other people: their link can be passed on, but not changed. */
export function AppShareSheet(props: AppShareSheetProps) {
  const { user } = useAuth();
  return user && <LinkMenu key={user.id} {...props} />;
}

function LinkMenu({ target, onClose }: AppShareSheetProps) {
  const copy = useCopy(COPY);
  const toast = useToast();
  const isMounted = useIsMounted();
  const showToast = (kind: 'success' | 'error', text: string) => isMounted() && toast.show(text, kind);

  const announceCopied = () => {
    void copiedAsync();
    showToast('success', copy.copied);
  };
  const copyLink = ({ url }: AppLink) =>
    copyText(url).then(announceCopied, () => showToast('error', copy.failed));
  const share = async ({ title, url }: AppLink) => {
    if (!isMounted()) return;
    try {
      if ((await shareText(`${title} ${url}`.trim(), title)) === 'copied') announceCopied();
    } catch {
      showToast('error', copy.failed);
    }
  };
  return (
    <SheetMenu
      visible={target !== null}
      title={target?.title || undefined}
      items={
        target
          ? [
              { label: copy.copy, icon: 'link-outline', onPress: () => void copyLink(target) },
              {
                label: copy.openElsewhere,
                icon: 'share-outline',
                onPress: () => afterSheetClose(() => void share(target)),
              },
            ]
          : []
      }
      onClose={onClose}
    />
  );
}
